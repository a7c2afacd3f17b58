import { randomUUID } from 'node:crypto';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { addItem, items, itemVariants } from '../../../server/src/catalog/itemRows';
import { outlets } from '../../../server/src/outlet/outlets';
import { tillMovements } from '../../../server/src/shift/shiftRows';
import { stockBatches } from '../../../server/src/stock/batches';
import { bookCount, bookMove, levelOf, stockMoves } from '../../../server/src/stock/ledger';
import { addOrder, purchaseOrders } from '../../../server/src/stock/purchaseOrders';
import { stockReceipts } from '../../../server/src/stock/receipts';
import { supplierInvoices } from '../../../server/src/stock/supplierInvoices';
import { suppliers } from '../../../server/src/stock/suppliers';
import { clearAllCaches } from '../../api/clearCaches';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { refreshOpenOrders } from '../../api/stock/purchaseOrders';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { I18nContext } from '../../i18n/I18nProvider';
import { translate } from '../../i18n/translate';
import { ToastHost } from '../../kit/toast/ToastHost';
import { AskedManager } from '../../session/approval/AskedManager';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { enterAsOwner, lockStaff } from '../../session/staffSession';
import type { StaffPinSession } from '../../session/types';
import { renderInTill } from '../../testing/renderInTill';
import { scanCode } from '../../testing/scanCode';
import { startTillServer } from '../../testing/startTillServer';
import { StockView } from '../StockView';
import { readyEntries, stockDraft } from '../stockDraft';
import { openStockPlace } from '../stockPlace';
import { cameOf, chooseDelivery, payWith } from './deliveries';
import { chooseSupplier } from './receiveSupplier';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const type = (keys: string) => {
  for (const key of keys) press(key);
};

/** What comes in, or goes to another outlet; on a tablet, unless another size is given. */
function drawStock(
  shop: Parameters<typeof anAccount>[0],
  place: 'receive' | 'transfer' | 'order' | 'shelf' | 'count' = 'receive',
  lang: 'ID' | 'EN' = 'ID',
  session = enterAsOwner(anAccount(shop)),
  size = { width: 1280, height: 800 },
) {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ ...size, scale: 1, fontScale: 1 });
  openStockPlace(place);
  const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
  renderInTill(
    <I18nContext value={{ lang, setLang: vi.fn(), t }}>
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <StockView />
        <ToastHost />
        <AskedManager />
      </SessionContext>
    </I18nContext>,
  );
}

test('cheese is received with its price, and not before its batch is known', async () => {
  const { shop } = await openShop(server);
  const cheese = {
    name_localized: { 'id-ID': 'Keju' },
    kind: 'good',
    unit_price_minor: 0,
    is_sellable: false,
  };
  const { id: item_id } = addItem(shop.db, { ...cheese, is_inventory_tracked: true, tracks_batches: true });
  shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  drawStock(shop);
  fireEvent.click(await screen.findByRole('button', { name: /^Keju, / }));
  type('4');
  press(/^Harga beli/);
  type('42');
  press('000');
  press(/^Kedaluwarsa,/);
  type('31132030');
  press('Lengkapi 1 barang');
  fireEvent.change(screen.getByLabelText('Kode batch'), { target: { value: 'K-118' } });
  screen.getByRole('button', { name: /^Keju, .*Tanggal itu tidak ada$/ });
  for (let digit = 0; digit < 8; digit++) press('Hapus satu angka');
  type('31122030');
  press('Terima 1 barang');
  await screen.findByText('1 barang diterima, tanpa pembayaran');
  await waitFor(() => screen.getByRole('button', { name: /^Keju, .*4 pcs$/ }));
  expect(shop.db.first(stockBatches, {})).toMatchObject({
    batch_code: 'K-118',
    expiry_date: '2030-12-31',
    quantity_remaining: '4',
  });
  expect(shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros).toBe(42_000_000_000);
});

test('goods that are scanned while the batch code of others is written are the next ones', async () => {
  const { shop } = await openShop(server);
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  for (const [name, barcode] of Object.entries({ Amoksisilin: '8990000000028', Vitamin: '8990000000011' })) {
    const item = { ...about, name_localized: { 'id-ID': name }, barcode, tracks_batches: true };
    shop.db.insert(itemVariants, { item_id: addItem(shop.db, item).id, unit_price_minor: 0 });
  }
  drawStock(shop);
  fireEvent.click(await screen.findByRole('button', { name: /^Amoksisilin, / }));
  type('5');
  const write = (code: string) => {
    fireEvent.change(screen.getByLabelText('Kode batch'), { target: { value: code } });
    fireEvent.keyDown(screen.getByLabelText('Kode batch'), { key: 'Enter' });
  };
  write('AB12');
  write('AB128990000000011');
  await screen.findByRole('heading', { name: 'Vitamin' });
  press(/^Amoksisilin, /);
  expect(screen.getByLabelText<HTMLInputElement>('Kode batch').value).toBe('AB12');
});

test('goods that are scanned again after their price was typed are counted on, at the same price', async () => {
  const { shop } = await openShop(server);
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  const syrup = { name_localized: { 'id-ID': 'Sirup' }, barcode: '8991234567890', ...about };
  shop.db.insert(itemVariants, { item_id: addItem(shop.db, syrup).id, unit_price_minor: 0 });
  drawStock(shop);
  await screen.findByRole('button', { name: /^Sirup, / });
  scanCode('8991234567890');
  await screen.findByRole('heading', { name: 'Sirup' });
  press(/^Harga beli/);
  // Another piece is found before the price is typed.
  scanCode('8991234567890');
  type('15');
  press('000');
  scanCode('8991234567890');
  screen.getByRole('button', { name: 'Diterima, 3 pcs' });
  type('20');
  screen.getByRole('button', { name: 'Diterima, 20 pcs' });
  screen.getByRole('button', { name: /^Harga beli per pcs, Rp\s15\.000$/ });
});

/** Milk of which none is left, and 36 of which should have come five days ago. */
function orderedMilk({ db, outlet }: Parameters<typeof anAccount>[0], quantity_received?: string) {
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  const { id: item_id } = addItem(db, { name_localized: { 'id-ID': 'Susu', 'en-US': 'Milk' }, ...about });
  const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  const shelf = { outlet_id: outlet.id, item_variant_id };
  bookCount(db, { ...shelf, counted: 0, at: new Date().toISOString() });
  const { id: supplier_id } = db.insert(suppliers, { name: 'Sumber Susu' });
  const expected_at = new Date(Date.now() + 7 * 3_600_000 - 5 * 86_400_000).toISOString().slice(0, 10);
  const lines = [
    { item_variant_id, quantity_ordered: '36', ...(quantity_received && { quantity_received }) },
  ];
  const order = addOrder(db, { outlet_id: outlet.id, supplier_id, expected_at, lines });
  return { order, shelf };
}

test('whoever looks at what has run out reads that it was ordered, and can order more', async () => {
  const { shop } = await openShop(server);
  orderedMilk(shop);
  await refreshOpenOrders(shop.outlet.id);
  drawStock(shop, 'shelf');
  await screen.findByRole('button', { name: /^Susu, Habis · 36 pcs sudah dipesan, telat 5 hari/ });
  act(() => {
    chooseDelivery('order');
    openStockPlace('order');
  });
  fireEvent.click(
    await screen.findByRole('button', { name: 'Susu, Habis · 36 pcs sudah dipesan, telat 5 hari' }),
  );
  await screen.findAllByText('36 pcs sudah dipesan, telat 5 hari');
  type('9');
  fireEvent.click(await screen.findByRole('button', { name: 'Sumber Susu' }));
  server.fail(/purchase-orders$/, { dropAnswer: true }, { times: 1, method: 'POST' });
  press('Pesan 1 barang');
  const again = await screen.findByRole('button', { name: 'Kirim lagi' });
  await act(() => refreshOpenOrders(shop.outlet.id));
  // It has arrived, and isn't ordered twice.
  expect(screen.queryByText(/45 pcs sudah dipesan/)).toBeNull();
  press('Sumber Susu');
  expect(screen.getByRole('button', { name: 'Pilih pemasok' }).getAttribute('aria-disabled')).toBe('true');
  press('Sumber Susu');
  fireEvent.click(again);
  await screen.findByText('PO-0002 tersimpan, belum dikirim');
});

test.each([
  ['Ya, ini pesanannya', 'Sumber Susu', '24', 'partially_received'],
  ['Bukan', 'Sumber Susu', '0', 'sent'],
  ['Ya, ini pesanannya', 'nobody', '24', 'partially_received'],
  // Nor does it hold what was said before, when nobody typed the PIN.
  ['Bukan', 'nobody', '0', 'sent'],
])(
  'whoever takes in what a supplier still owes is asked whether it was that: %s, from %s',
  async (said, supplier, quantity_received, status) => {
    const { shop } = await openShop(server);
    const { order, shelf } = orderedMilk(shop);
    drawStock(shop);
    await screen.findByRole('button', { name: 'Sumber Susu · telat 5 hari' });
    fireEvent.click(await screen.findByRole('button', { name: /^Susu, Habis/ }));
    type('24');
    if (supplier !== 'nobody') fireEvent.click(await screen.findByRole('button', { name: supplier }));
    else act(() => cameOf(order.id));
    press('Terima 1 barang');
    await screen.findByText('Ini dari pesanan PO-0001?');
    press(said);
    await screen.findByText('1 barang diterima, tanpa pembayaran');
    expect(levelOf(shop.db, shelf)?.quantity).toBe('24');
    expect((await shop.owner.get(`/v1/purchase-orders/${order.id}`)).body.purchase_order).toMatchObject({
      status,
      lines: [{ quantity_received }],
    });
  },
);

test.each([
  ['36', 'PO-0002'],
  // Of both orders, but the rest of the first one is all that has come.
  ['2', 'PO-0001'],
])('%s that come are those of the order that owes most of them', async (came, order) => {
  const { shop } = await openShop(server);
  const { order: first, shelf } = orderedMilk(shop);
  const { outlet_id, item_variant_id } = shelf;
  const purchase_order_item_id = (await shop.owner.get(`/v1/purchase-orders/${first.id}`)).body.purchase_order
    .lines[0].id;
  await shop.owner.post(`/v1/purchase-orders/${first.id}/receive`, {
    client_event_id: randomUUID(),
    gr_number: 'GR',
    lines: [{ purchase_order_item_id, quantity: '34' }],
  });
  const lines = [{ item_variant_id, quantity_ordered: '36' }];
  addOrder(shop.db, { outlet_id, supplier_id: first.supplier_id, lines });
  drawStock(shop);
  await screen.findByRole('button', { name: /PO-0002$/ });
  fireEvent.click(await screen.findByRole('button', { name: /^Susu, / }));
  type(came);
  press('Terima 1 barang');
  await screen.findByText(`Ini dari pesanan ${order}?`);
});

test.each([
  ['34', /^Susu, 2 pcs/, Node.DOCUMENT_POSITION_FOLLOWING],
  [undefined, /^Susu, 36 pcs/, Node.DOCUMENT_POSITION_PRECEDING],
])('an order of 36 is ended below what is missing once some have come: %s', async (came, rest, place) => {
  const { shop } = await openShop(server);
  const { order } = orderedMilk(shop, came);
  drawStock(shop);
  fireEvent.click(await screen.findByRole('button', { name: /^Sumber Susu · telat/ }));
  const end = screen.getByRole('button', { name: 'Sisanya tidak datang' });
  expect(screen.getByRole('button', { name: rest }).compareDocumentPosition(end)).toBe(place);
  fireEvent.click(end);
  await screen.findByText(/^Ada yang baru datang\? Terima dulu\./);
  press('Akhiri pesanan');
  await screen.findByText('PO-0001 selesai');
  expect(shop.db.get(purchaseOrders, order.id).status).toBe('ended');
});

test('milk that was ordered comes as a delivery, also from the shelf, and what was typed there is no count', async () => {
  const { shop } = await openShop(server);
  const { order } = orderedMilk(shop);
  // Whoever brought the last goods hasn't brought these.
  chooseSupplier(shop.db.insert(suppliers, { name: 'Es Balok' }).id);
  ingredient(shop, 'Gula', 400);
  await refreshOpenOrders(shop.outlet.id);
  drawStock(shop, 'shelf');
  fireEvent.click(await screen.findByRole('button', { name: /^Susu, / }));
  type('24');
  screen.getByRole('button', { name: 'Ada di rak, 24 pcs' });
  press('Masuk');
  await screen.findByRole('button', { name: 'Diterima, 0 pcs' });
  act(() => openStockPlace('shelf'));
  // What nobody ordered comes here. Whoever goes on with the milk neither counts it nor leaves it on its way.
  fireEvent.click(await screen.findByRole('button', { name: /^Gula, / }));
  press('Masuk');
  fireEvent.click(await screen.findByRole('button', { name: /^Susu, / }));
  type('24');
  screen.getByRole('button', { name: 'Yang masuk, 0 pcs' });
  press('Terima barang');
  type('24');
  await screen.findByRole('button', { name: 'Es Balok' });
  press('Terima 1 barang');
  await screen.findByText('Ini dari pesanan PO-0001?');
  press('Ya, ini pesanannya');
  await screen.findByText('1 barang diterima, tanpa pembayaran');
  const { body } = await shop.owner.get(`/v1/purchase-orders/${order.id}`);
  expect(body.purchase_order.lines).toMatchObject([{ quantity_received: '24' }]);
  expect(readyEntries(stockDraft.get())).toEqual([]);
});

test('on a phone the button says from whom goods are taken in: whoever brought the last ones stays chosen', async () => {
  const { shop } = await openShop(server);
  orderedMilk(shop);
  shop.db.insert(suppliers, { name: 'Es Balok' });
  drawStock(shop, 'receive', 'ID', undefined, { width: 360, height: 640 });
  fireEvent.click(await screen.findByRole('button', { name: 'Es Balok' }));
  fireEvent.click(await screen.findByRole('button', { name: /^Susu, Habis/ }));
  type('24');
  press('Tutup');
  await screen.findByRole('button', { name: 'Terima 1 barang, Dari Es Balok' });
  // What was ordered comes from whoever had the order.
  press('Sumber Susu · telat 5 hari');
  await screen.findByRole('button', { name: 'Terima 1 barang' });
});

test('whoever puts an order together on a phone reads what it comes to before they say whose it is', async () => {
  const { shop } = await openShop(server);
  orderedMilk(shop);
  drawStock(shop, 'shelf', 'ID', undefined, { width: 360, height: 640 });
  await screen.findByRole('button', { name: /^Susu, / });
  act(() => {
    chooseDelivery('order');
    openStockPlace('order');
  });
  fireEvent.click(await screen.findByRole('button', { name: /^Susu, / }));
  type('24');
  press(/^Harga beli/);
  type('5');
  press('000');
  press('Tutup');
  await screen.findByRole('button', { name: /^Pilih pemasok Rp.120\.000$/ });
});

test('what an order still owes is called as it is in the language of the till', async () => {
  const { shop } = await openShop(server);
  orderedMilk(shop);
  drawStock(shop, 'receive', 'EN');
  await screen.findByRole('button', { name: 'Sumber Susu · telat 5 hari' });
  fireEvent.click(await screen.findByRole('button', { name: /^Milk, / }));
  type('24');
  fireEvent.click(await screen.findByRole('button', { name: 'Sumber Susu' }));
  press('Terima 1 barang');
  const asked = within(await screen.findByRole('dialog', { name: 'Ini dari pesanan PO-0001?' }));
  asked.getByText('Milk');
});

test('what was said of an order holds no longer once somebody else has brought the goods', async () => {
  const { shop } = await openShop(server);
  const { order } = orderedMilk(shop);
  shop.db.insert(suppliers, { name: 'Pasar Induk' });
  drawStock(shop);
  await screen.findByRole('button', { name: 'Sumber Susu · telat 5 hari' });
  fireEvent.click(await screen.findByRole('button', { name: /^Susu, Habis/ }));
  type('24');
  fireEvent.click(await screen.findByRole('button', { name: 'Pasar Induk' }));
  // Of Sumber Susu, and then nobody typed the PIN.
  act(() => cameOf(order.id));
  press('Terima 1 barang');
  await screen.findByText('1 barang diterima, tanpa pembayaran');
  const { purchase_order } = (await shop.owner.get(`/v1/purchase-orders/${order.id}`)).body;
  expect(purchase_order.status).toBe('sent');
});

test('goods that are paid later leave a bill with their supplier, whose sum is asked where no price is known', async () => {
  const { shop } = await openShop(server);
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  const rice = { name_localized: { 'id-ID': 'Beras' }, barcode: '8991002101234', ...about };
  const { id: item_id } = addItem(shop.db, rice);
  shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  drawStock(shop);
  fireEvent.click(await screen.findByRole('button', { name: 'Pemasok baru' }));
  scanCode('8991002101234');
  await screen.findByText('Tutup yang terbuka dulu, lalu scan lagi');
  fireEvent.change(screen.getByLabelText('Nama pemasok'), { target: { value: 'CV Sumber' } });
  press('Simpan');
  await screen.findByRole('button', { name: 'CV Sumber', pressed: true });
  scanCode('8991002101234');
  type('10');
  press('Belum dibayar');
  press('Isi total tagihan');
  for (const key of ['2', '4', '1', '000'])
    fireEvent.click(screen.getAllByRole('button', { name: key }).at(-1)!);
  press('Lanjut');
  // As it is to be paid, and as the total.
  expect(screen.getAllByText(/241\.000$/)).toHaveLength(2);
  press('Terima 1 barang');
  await screen.findByText('1 barang diterima');
  expect(shop.db.list(supplierInvoices)).toMatchObject([{ total_minor: 241_000, status: 'open' }]);
});

test.each([
  ['Dibayar Bekasi', 'other'],
  // Whoever went to the market with money from the drawer has written that down already.
  ['Saya catat di Kas keluar', 'own'],
])('with several outlets goods come in once somebody has said who pays: %s', async (said, whose) => {
  const { shop } = await openShop(server);
  const other = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Bekasi' });
  await refreshOutletsCache();
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  const { id: item_id } = addItem(shop.db, { name_localized: { 'id-ID': 'Beras' }, ...about });
  shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  drawStock(shop);
  fireEvent.click(await screen.findByRole('button', { name: /^Beras, / }));
  type('4');
  const waits = screen.getByRole('button', { name: 'Pilih siapa yang bayar' });
  expect(waits.getAttribute('aria-disabled')).toBe('true');
  press(said);
  press('Terima 1 barang');
  await screen.findByText('1 barang diterima');
  expect(shop.db.list(stockReceipts)).toMatchObject([
    { paid_by: whose === 'own' ? shop.outlet.id : other.id },
  ]);
  expect(shop.db.list(tillMovements)).toEqual([]);
});

test('an owner with one outlet says that her own money has paid', async () => {
  const { shop } = await openShop(server);
  const about = { kind: 'good', unit_price_minor: 3_500, is_sellable: true, is_inventory_tracked: true };
  const { id: item_id } = addItem(shop.db, { name_localized: { 'id-ID': 'Mi' }, ...about });
  shop.db.insert(itemVariants, { item_id, unit_price_minor: 3_500 });
  drawStock(shop);
  fireEvent.click(await screen.findByRole('button', { name: /^Mi, / }));
  type('4');
  press(/^Harga beli/);
  type('72');
  press('000');
  // That was the carton.
  screen.getByRole('button', { name: /^Mi, 4 pcs, Di atas harga jual Rp\s3\.500$/ });
  press('Uang pribadi');
  press('Terima 1 barang');
  await screen.findByText('1 barang diterima');
  expect(shop.db.list(stockReceipts)).toMatchObject([{ paid_by: 'other' }]);
});

test.each([
  ['Ya, sudah masuk', '20'],
  ['Bukan', '40'],
])(
  'goods that another outlet has sent are in the stock, and don’t come in twice: %s',
  async (said, there) => {
    const { shop } = await openShop(server);
    const other = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Bekasi' });
    await refreshOutletsCache();
    const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
    const { id: item_id } = addItem(shop.db, { name_localized: { 'id-ID': 'Roti' }, ...about });
    const { id: item_variant_id } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
    bookCount(shop.db, { outlet_id: other.id, item_variant_id, counted: 60, at: new Date().toISOString() });
    const { status } = await shop.owner.post('/v1/stock-transfers', {
      client_event_id: randomUUID(),
      source_outlet_id: other.id,
      destination_outlet_id: shop.outlet.id,
      lines: [{ item_variant_id, quantity: '20' }],
    });
    expect(status).toBeLessThan(300);
    drawStock(shop);
    fireEvent.click(await screen.findByRole('button', { name: /^Roti, / }));
    type('20');
    press('Dibayar Bekasi');
    press('Terima 1 barang');
    await screen.findByRole('dialog', { name: 'Ini kiriman dari Bekasi?' });
    press(said);
    if (said === 'Bukan') await screen.findByText('1 barang diterima');
    else await screen.findByText(/^1 barang sudah masuk stok /);
    expect(levelOf(shop.db, { outlet_id: shop.outlet.id, item_variant_id })?.quantity).toBe(there);
  },
);

test('goods go on to another outlet once some have come, also where they were sold before anybody counted them', async () => {
  const { shop } = await openShop(server);
  const other = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Bekasi' });
  await refreshOutletsCache();
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  const { id: item_id } = addItem(shop.db, { name_localized: { 'id-ID': 'Roti' }, ...about });
  const { id: item_variant_id } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  const here = { outlet_id: shop.outlet.id, item_variant_id };
  const sold = new Date(Date.now() - 3_600_000).toISOString();
  bookMove(shop.db, { ...here, quantity: -1, kind: 'sold', at: sold });
  bookMove(shop.db, { ...here, quantity: 60, kind: 'received', at: new Date().toISOString() });
  drawStock(shop, 'transfer');
  await screen.findByRole('button', { name: 'Roti, Belum dihitung' });
  act(() => chooseDelivery('transfer'));
  fireEvent.click(await screen.findByRole('button', { name: 'Roti, Belum dihitung' }));
  type('20');
  press('Bekasi');
  press('Kirim 1 barang');
  await screen.findByText('1 barang sudah masuk stok Bekasi');
  expect(levelOf(shop.db, { ...here, outlet_id: other.id })?.quantity).toBe('20');
});

/** An ingredient that is kept in grams. */
function ingredient({ db, outlet }: Parameters<typeof anAccount>[0], name: string, left: number) {
  const kept = { is_sellable: false, is_inventory_tracked: true, base_unit_label: 'gram' };
  const about = { name_localized: { 'id-ID': name }, kind: 'good', unit_price_minor: 0, ...kept };
  const { id: item_id } = addItem(db, about);
  const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  const shelf = { outlet_id: outlet.id, item_variant_id };
  bookCount(db, { ...shelf, counted: left, at: new Date().toISOString() });
  return shelf;
}

test('five of what comes to the shelf are kilograms, and counts and losses of 400 grams stay in grams', async () => {
  const { shop } = await openShop(server);
  const shelf = ingredient(shop, 'Gula', 400);
  drawStock(shop, 'shelf');
  fireEvent.click(await screen.findByRole('button', { name: /^Gula, / }));
  press('Masuk');
  press('Hitung');
  type('3');
  // What is typed already stays what it is.
  press('Masuk');
  screen.getByRole('button', { name: 'Yang masuk, 3 gram' });
  press('Hapus satu angka');
  press('Hitung');
  press('Masuk');
  // Whoever only now sees where they type has counted grams.
  type('400');
  press('Hitung');
  screen.getByRole('button', { name: 'Ada di rak, 0 gram' });
  press('Masuk');
  type('5');
  press('Simpan, Masuk');
  await waitFor(() => expect(levelOf(shop.db, shelf)?.quantity).toBe('5400'));
});

test('a carton that a cashier scans first is the milk that the kitchen keeps, and no new dish', async () => {
  const { shop, person } = await openShop(server);
  const milk = { name_localized: { 'id-ID': 'Susu Oat' }, kind: 'good', unit_price_minor: 0 };
  const kept = { is_sellable: false, is_inventory_tracked: true, base_unit_label: 'ml' };
  const { id: item_id } = addItem(shop.db, { ...milk, ...kept });
  shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  drawStock(shop, 'receive', 'ID', (await signInWith(person, '1234')) as StaffPinSession);
  await screen.findByRole('button', { name: /^Susu Oat, / });
  scanCode('8991002101999');
  const name = await screen.findByRole('textbox', { name: 'Nama' });
  fireEvent.change(name, { target: { value: 'susu oat' } });
  fireEvent.click(await screen.findByRole('button', { name: 'Susu Oat' }));
  await screen.findByRole('heading', { name: 'Susu Oat' });
  expect(shop.db.list(items)).toMatchObject([{ id: item_id, barcode: '8991002101999' }]);
});

test('whoever gives a cashier their PIN reads what comes, what is paid for it and what is thrown away', async () => {
  const { shop, person } = await openShop(server);
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  const { id: item_id } = addItem(shop.db, { name_localized: { 'id-ID': 'Telur' }, ...about });
  const { id: item_variant_id } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  const at = new Date().toISOString();
  bookCount(shop.db, { outlet_id: shop.outlet.id, item_variant_id, counted: 30, at });
  drawStock(shop, 'receive', 'ID', (await signInWith(person, '1234')) as StaffPinSession);
  const eggs = async () => fireEvent.click(await screen.findByRole('button', { name: /^Telur, / }));
  await eggs();
  type('9');
  act(() => payWith({ from: 'drawer', total: '250000' }));
  press('Terima 1 barang');
  const asked = within(await screen.findByRole('dialog', { name: 'Terima 1 barang' }));
  asked.getByText(/^Dari laci Rp\s250\.000 · Telur 9$/);
  fireEvent.click(asked.getByRole('button', { name: 'Batal' }));

  act(() => openStockPlace('shelf'));
  await eggs();
  press('Terbuang');
  type('28');
  press('Simpan, Terbuang');
  await screen.findByText('Telur: Terbuang 28 pcs');
});

test('goods that nobody counts are called by their name when they are scanned, and aren’t entered anew', async () => {
  const { shop } = await openShop(server);
  const socks = { name_localized: { 'id-ID': 'Kaos Kaki' }, kind: 'good', unit_price_minor: 15_000 };
  const about = { ...socks, barcode: '8991234567890', is_sellable: true, is_inventory_tracked: false };
  const { id: item_id } = addItem(shop.db, about);
  shop.db.insert(itemVariants, { item_id, unit_price_minor: 15_000 });
  await refreshCatalogCache();
  drawStock(shop);
  await screen.findByRole('button', { name: 'Pemasok baru' });
  scanCode('8991234567890');
  await screen.findByText('Kaos Kaki: Stoknya tidak dihitung');
  scanCode('8991234567891');
  await screen.findByRole('textbox', { name: 'Nama' });
});

test.each([
  ['receive', 'Cari atau scan barang', 'Diterima'],
  ['count', 'Cari atau scan', 'Ada di rak'],
  ['shelf', 'Cari atau scan', 'Ada di rak'],
] as const)('%s: what is typed after a search for goods is how many there are', async (place, box, typed) => {
  const { shop } = await openShop(server);
  const about = { kind: 'good', unit_price_minor: 0, is_sellable: true, is_inventory_tracked: true };
  for (const [name, barcode] of Object.entries({ Kemeja: '8990000000028', Topi: '8990000000011' })) {
    const { id: item_id } = addItem(shop.db, { ...about, name_localized: { 'id-ID': name }, barcode });
    shop.db.insert(itemVariants, { item_id, unit_price_minor: 0 });
  }
  drawStock(shop, place);
  if (place === 'count') fireEvent.click(await screen.findByRole('button', { name: 'Semua barang, 2' }));
  await screen.findByRole('button', { name: /^Kemeja, / });
  const field = screen.getByLabelText<HTMLInputElement>(box);
  const search = (text: string) => {
    field.focus();
    fireEvent.change(field, { target: { value: text } });
    scanCode(text, field);
  };
  const count = (digits: string) => {
    for (const key of digits) fireEvent.keyDown(document.activeElement!, { key });
  };
  search('8990000000028');
  await screen.findByRole('heading', { name: 'Kemeja' });
  count('24');
  screen.getByRole('button', { name: `${typed}, 24 pcs` });
  // Now the pad of the shirts is open.
  search('8990000000011');
  await screen.findByRole('heading', { name: 'Topi' });
  count('36');
  screen.getByRole('button', { name: `${typed}, 36 pcs` });
  // Stays there to be put right.
  search('1234567');
  expect([document.activeElement, field.value]).toEqual([field, '1234567']);
});
