/*
 * Works the sell view of a retail shop against a test server, with scanner keys and button presses
 * going in, and the cart, sheets, messages and queued events checked afterwards. Each test gets a
 * newly opened shop with sample goods; the cart, sheet, caches and staff session outlive a render
 * and are therefore cleared after it. `scan` and `press` act as the cashier, while `bought` reads
 * the cart. `countOnServer` changes stock without telling the till, which lets a test set what the
 * till remembers against what the server knows.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { items, itemVariants } from '../../server/src/catalog/itemRows';
import { outlets } from '../../server/src/outlet/outlets';
import { addGoods } from '../../server/src/sample/shop/goods';
import { bookCount } from '../../server/src/stock/ledger';
import { serials } from '../../server/src/stock/serials';
import { aLine, anOrder, openTill } from '../../server/src/testing/bills';
import { clearAllCaches } from '../api/clearCaches';
import { loadLists } from '../api/outbox/queue/lists';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { removePref, setBoolPref, setStrPref } from '../api/outlet/settingsPrefs';
import { refreshInventoryLevelsCache } from '../api/stock/inventoryLevels';
import { newClientEventId } from '../api/write/clientEventId';
import { changeCart, getCart, swapCart } from '../cart/cartStore';
import { useOwnOrderType } from '../cart/nextGuest';
import { refreshCatalog } from '../catalog/catalogStore';
import { getCatalog } from '../catalog/useCatalog';
import { ToastHost } from '../kit/toast/ToastHost';
import { afterPaint } from '../platform/afterPaint';
import { SessionContext } from '../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../session/shop.fixture';
import { enterAsOwner, lockStaff } from '../session/staffSession';
import { getView, openView } from '../shell/currentView';
import { takeStockEntryRequest } from '../shell/stockEntryRequest';
import { loadParkedOrders } from '../submit/parkedOrders';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { addBundle } from './bundle/addBundle';
import { aMenuItem } from './menuItem.fixture';
import { changeOrderType } from './order/changeOrderType';
import { Parked } from './order/Parked';
import { SellView } from './SellView';
import { closeSheet, getOpenSheet } from './sheets';

// Runs work at once that would else wait for a paint, so a test can read the cart right after a
// scan. The function it returns has nothing left to cancel.
vi.mock('../platform/afterPaint', () => ({
  afterPaint: vi.fn((work: () => void) => {
    work();
    return () => {};
  }),
}));

const server = await startTillServer();
let shop: TestBusiness;

/**
 * The hook needs a component to run in, and keeps the order type in step while the sell view is
 * shown.
 */
function Till() {
  useOwnOrderType();
  return <SellView />;
}

beforeEach(async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  ({ shop } = await openShop(server, { vertical: 'retail', modules: [] }));
  addGoods({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
  await refreshOutletsCache();
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <Till />
      <ToastHost />
    </SessionContext>,
  );
  // The tile's name includes the stock, so this waits for the goods as well as their levels.
  // Several tests rely on the two umbrellas it finds.
  await screen.findByRole('button', { name: /^Payung Lipat, .*Sisa 2/ });
});
afterEach(async () => {
  // The view is still mounted here and follows both stores, so the changes are wrapped in `act` to
  // let it redraw.
  act(() => {
    closeSheet();
    swapCart({});
  });
  await clearAllCaches();
  await lockStaff();
});

/** Long before any key that a test types by itself, which would else be the scanner's second Enter. */
let clock = -1_000_000;
/** A scanner's keys come together, however busy the machine is that runs this. */
function scan(code: string, target: Element = document.body): void {
  // The keys of one scan share a single time, and the next scan comes a second later, so two codes
  // don't run together into one.
  clock += 1_000;
  for (const key of [...code, 'Enter']) {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    // An event's `timeStamp` can't be assigned, so a property of the event's own is defined over
    // it.
    fireEvent(target, Object.defineProperty(event, 'timeStamp', { value: clock }));
  }
}
/** In the window on top, where there is one. */
const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
/**
 * One string per line of the cart, with quantity, name and price per piece: "3 Air Mineral 600 ml
 * 4000" is three bottles at 4,000 each.
 */
const bought = () => getCart().order.map(({ name, qty, price }) => `${qty} ${name} ${price}`);

/** Nobody has told this till. */
function countOnServer(name: string, counted: number): void {
  const item = shop.db.list(items).find(({ name_localized }) => name_localized['id-ID'] === name)!;
  const size = shop.db.first(itemVariants, { item_id: item.id })!;
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: size.id };
  // Books the count directly in the server's database. The till goes on with its old level until
  // it refreshes or asks again.
  bookCount(shop.db, { ...shelf, counted, at: new Date().toISOString() });
}

const WATER = '2000000000015';
const NOODLES = '2000000000022';
const UMBRELLA = '2000000000282';

test('a scanner sells goods, sizes and what nobody has registered yet, wherever the focus is', async () => {
  const search = screen.getByRole('searchbox', { name: 'Scan atau cari barang' });
  // These scans go to the page itself, and the next ones to the search field; both have to end up
  // in the cart.
  for (let count = 0; count < 3; count++) scan(WATER);
  for (let count = 0; count < 40; count++) scan(NOODLES, search);
  scan('2000000000053');
  // Forty packs of noodles cost 3,100 each, the price for a large quantity; a later test shows
  // 3,500 for 39.
  expect(bought()).toEqual(['3 Air Mineral 600 ml 4000', '40 Mi Instan 3100', '1 Kaos Polos — L 70000']);

  scan('2000000000992');
  await screen.findByText('2000000000992 belum terdaftar');
  press('Daftarkan');
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama' }), { target: { value: 'Korek' } });
  press('Harga jual');
  // The price is typed on a keypad: "3" and "000" make 3,000, "Lanjut" confirms it and "Tambah"
  // adds the new item.
  for (const key of ['3', '000', 'Lanjut', 'Tambah']) press(key);
  await waitFor(() => expect(bought()).toContain('1 Korek 3000'));
  expect(screen.queryByText('2000000000992 belum terdaftar')).toBeNull();
  fireEvent.change(search, { target: { value: 'korek' } });
  await screen.findByRole('button', { name: /^Korek, / });
  fireEvent.change(search, { target: { value: '' } });
  // The code that was unknown before now finds the new item, and raises its line to two instead of
  // asking again.
  scan('2000000000992');
  expect(bought()).toContain('2 Korek 3000');
});

test('what isn’t there is sold only where nobody can look anew, and only to this customer', async () => {
  // Without a connection the till has just its last known level of two, which is why the refusal
  // speaks of the last record.
  const mend = cutConnection(server);
  const refusal = 'Payung Lipat tinggal 2 menurut catatan terakhir';
  for (let count = 0; count < 3; count++) scan(UMBRELLA);
  await screen.findByText(refusal);
  expect(bought()).toEqual(['2 Payung Lipat 45000']);
  // Agreeing adds the third umbrella, and the fourth then goes in without another question.
  press('Jual saja');
  await waitFor(() => expect(bought()).toEqual(['3 Payung Lipat 45000']));
  scan(UMBRELLA);
  expect(bought()).toEqual(['4 Payung Lipat 45000']);

  // A new cart stands for the next customer. The earlier consent has gone with the old one, so the
  // third umbrella is refused again.
  act(() => swapCart({ orderType: 'retail' }));
  for (let count = 0; count < 3; count++) scan(UMBRELLA);
  await screen.findByText(refusal);
  expect(bought()).toEqual(['2 Payung Lipat 45000']);

  // With the connection back the server can be asked, and the message no longer mentions a last
  // record.
  mend();
  scan(UMBRELLA);
  await screen.findByText('Payung Lipat tinggal 2');
  press('Isi stok');
  expect(getView()).toBe('stok');
  // The request names the item that ran out and asks to come back to selling, so that the stock
  // view can open on it.
  expect(takeStockEntryRequest()).toMatchObject({ itemId: getCart().order[0]!.itemId, returnToSell: true });
  openView('kasir');
});

test('whoever presses "Bayar" right after a tap pays for what was tapped, drawn or not, and also while the shelf is looked at anew', async () => {
  let draw = () => {};
  // Holds back the work of the next scan for one call, as if the screen hadn't been painted yet.
  // The button therefore still says Rp 0 when it is pressed, and yet 4,000 has to be due.
  vi.mocked(afterPaint).mockImplementationOnce((work) => {
    draw = work;
    return () => {};
  });
  scan(WATER);
  press('Bayar Rp 0');
  await waitFor(() => expect(getOpenSheet()).toMatchObject({ kind: 'pay', bill: { due: 4_000 } }));
  act(() => {
    // Runs the work that was held back before the cart is emptied, so that it can't arrive in the
    // middle of the next step.
    draw();
    closeSheet();
    swapCart({ orderType: 'retail' });
  });
  press('Bayar Rp 0');
  expect((await screen.findByTestId('toast-message')).textContent).toBe('Scan barang, atau ketuk di daftar');

  // The server now has three while the till still believes in two. The third scan has to wait for
  // a new look, so the button shows 2 × 45,000 = 90,000, but the payment must open with 135,000.
  countOnServer('Payung Lipat', 3);
  for (let count = 0; count < 3; count++) scan(UMBRELLA);
  press('Bayar Rp 90.000');
  await waitFor(() => expect(getOpenSheet()).toMatchObject({ kind: 'pay', bill: { due: 135_000 } }));
  act(closeSheet);
  // A fourth umbrella is more than the server's three. The payment that was pressed meanwhile must
  // not open for a smaller order than the customer expects.
  scan(UMBRELLA);
  press('Bayar Rp 135.000');
  await screen.findByText('Payung Lipat tinggal 3. Belum lanjut ke pembayaran');
  expect(getOpenSheet()).toBeNull();
});

test('whoever presses "Simpan" before anything is scanned keeps the customer they have chosen', async () => {
  act(() => swapCart({ orderType: 'retail', customerName: 'Galih' }));
  // With no lines there is nothing to put aside, so the cart stays as it is, including the name.
  press('Simpan');
  expect((await screen.findByTestId('toast-message')).textContent).toBe('Scan barang, atau ketuk di daftar');
  expect(getCart().customerName).toBe('Galih');
});

test('a package is sold as long as the shelf has all of its parts', async () => {
  const umbrella = [...getCatalog().itemsById.values()].find(
    ({ name_localized }) => name_localized['id-ID'] === 'Payung Lipat',
  )!;
  // An item without sizes carries its one variant in `sole_variant_id`; for others the first
  // variant will do.
  const sizeId = umbrella.sole_variant_id ?? umbrella.variants![0]!.id;
  // Two packages with two umbrellas each need four, and the shelf has two. The first package takes
  // both, so the second has to be refused as a whole.
  const packages = ['a', 'b'].map((localId) => {
    const part = {
      parentLocalId: localId,
      slotID: 's',
      slotName: '',
      optionID: 'o',
      label: '',
      upchargeMinor: 0,
    };
    const option = { id: 'o', itemVariantID: sizeId, itemID: umbrella.id, item: umbrella, isOut: false };
    const children = [1, 2].map((no) => ({
      ...part,
      localId: `${localId}${no}`,
      itemVariantID: sizeId,
      option: { ...option, upchargeMinor: 0, label: '' },
    }));
    return { parent: { localId, itemId: 'rain', name: 'Paket Hujan', unitPriceMinor: 80_000 }, children };
  });
  const rain = aMenuItem('Paket Hujan', 80_000, { kind: 'bundle' });
  await act(async () => {
    // Added one after the other, so that the second is checked against a cart that already holds
    // the first.
    for (const each of packages) await addBundle(rain, each);
  });
  await screen.findByText('Payung Lipat tinggal 2');
  // The parts are lines of their own at a price of 0, since the package's line bears the 80,000.
  expect(bought()).toEqual(['1 Paket Hujan 80000', '1 Payung Lipat 0', '1 Payung Lipat 0']);
});

test.each([
  ['lies on the bill of another till', undefined, '2 di belanjaan lain'],
  ['has come for a customer who ordered it', 'preorder', '2 disimpan untuk pemesannya'],
] as const)('what %s is told to whoever runs out of it', async (_, kind, where) => {
  const shirt = shop.db.first(itemVariants, { barcode: '2000000000053' })!;
  const line = aLine({ item_id: shirt.item_id, item_variant_id: shirt.id, quantity: 2, is_open_item: false });
  const other = await openTill(shop, 'cashier');
  // Without a `kind` this is undefined, and the order is posted as a plain bill without a
  // `titipan` part.
  const ordered = kind && {
    kind,
    device_id: other.deviceId,
    nota_letter: 'B',
    nota_seq: 1,
    customer_name: 'Galih',
    bags: 1,
    ready_at: new Date().toISOString(),
    pay_timing: 'pickup' as const,
  };
  const order = anOrder(shop.outlet.id, { lines: [line], ...(ordered && { titipan: ordered }) });
  const { status, body } = await other.outbox.post('/v1/orders', { ...order, queued: true });
  expect(status).toBe(200);
  const ready = { client_event_id: newClientEventId(), goods_ready_qty: 2 };
  // Ordered goods are set aside once they are reported ready, so this case needs a step that the
  // plain bill doesn't.
  if (kind) await other.post(`/v1/titipan/${body.order_id}/lines-ready`, ready);
  await refreshInventoryLevelsCache(shop.outlet.id);
  // The first shirt can still be sold. The second can't, as the two others are spoken for, and the
  // message says where they are.
  scan('2000000000053');
  await waitFor(() => expect(bought()).toEqual(['1 Kaos Polos — L 70000']));
  scan('2000000000053');
  await screen.findByText(`Kaos Polos L tinggal 1, ${where}`);
  expect(bought()).toEqual(['1 Kaos Polos — L 70000']);
});

test('whoever sells by ear hears prices, the total and the change', async () => {
  for (let count = 0; count < 2; count++) scan(WATER);
  await screen.findByRole('button', { name: 'Bayar Rp 8.000' });
  const about = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-description');
  expect(about('Ubah Air Mineral 600 ml')).toBe('Rp 8.000');
  expect(about('Tambah satu')).toBe('Air Mineral 600 ml');
  expect(about('Rincian total')).toContain('Subtotal Rp 8.000');
  const said = () => screen.getAllByRole('status').map(({ textContent }) => textContent);
  // Status regions are what a screen reader speaks by itself, so the total has to appear in one
  // and not just on the button.
  expect(said()).toContainEqual(expect.stringMatching(/^Total.*8\.000$/));

  press('Bayar Rp 8.000');
  fireEvent.click(await screen.findByRole('button', { name: '10.000' }));
  // The change for a note of 10,000 on a bill of 8,000.
  expect(said()).toContainEqual(expect.stringMatching(/^Kembalian.*2\.000$/));
});

// The discount is 9,000 on two umbrellas, or 10% of 90,000. As a percentage it gives 4,500 on one
// more at 45,000; as a plain sum it adds nothing to the new line.
test.each([
  ['a sum that was taken off stays with what goes home now', undefined, undefined],
  ['a percentage holds for what is ordered ahead, too', { kind: 'percent', value: '10' } as const, 4_500],
])('%s', async (_, lineDiscountRule, later) => {
  shop.db.update(outlets, shop.outlet.id, { modules: ['pre_order'] });
  await act(refreshOutletsCache);
  for (let count = 0; count < 2; count++) scan(UMBRELLA);
  await waitFor(() => expect(bought()).toEqual(['2 Payung Lipat 45000']));
  const discount = { lineDiscount: 9_000, lineDiscountRule };
  act(() => changeCart((cart) => ({ ...cart, order: cart.order.map((line) => ({ ...line, ...discount })) })));
  // The shelf has two and both are in the cart, so a third can only be ordered ahead, on a line of
  // its own.
  press('Tambah satu');
  fireEvent.click(await screen.findByRole('button', { name: /^Pre-order, siap/ }));
  expect(getCart().order.map((line) => [line.qty, line.lineDiscount])).toEqual([
    [2, 9_000],
    [1, later],
  ]);
});

test('goods that have just come in are sold after a second look, but never to the next customer', async () => {
  countOnServer('Payung Lipat', 9);
  for (let count = 0; count < 3; count++) scan(UMBRELLA);
  await waitFor(() => expect(bought()).toEqual(['3 Payung Lipat 45000']));

  countOnServer('Payung Lipat', 99);
  // Three in the cart and seven more make ten, one above the nine the till has learnt of. The last
  // scan sets off another look at the server, and the cart is swapped before the answer is in.
  for (let count = 0; count < 7; count++) scan(UMBRELLA);
  act(() => swapCart({ orderType: 'retail' }));
  scan(WATER);
  // Leaves time for the late answer to arrive; without the wait the check could pass before an
  // umbrella had the chance to land in the wrong cart.
  await new Promise((done) => setTimeout(done, 300));
  expect(bought()).toEqual(['1 Air Mineral 600 ml 4000']);
});

test('a cart that comes back loses what others have bought meanwhile, the newest line first', async () => {
  for (let count = 0; count < 5; count++) scan(WATER);
  const [line] = getCart().order;
  // Five bottles for today on two lines, and nine for another day. With three left on the server,
  // the newer line of two goes entirely, the line of three stays, and the nine aren't counted.
  const split = [
    { ...line!, qty: 3 },
    { ...line!, id: 'gift', qty: 2, note: 'kado' },
    // What is ordered for another day takes nothing from the shelf.
    {
      ...line!,
      id: 'later',
      qty: 9,
      preorderMark: { readyDate: '2099-01-01', payTiming: 'pickup' as const },
    },
  ];
  act(() => changeCart((cart) => ({ ...cart, order: split })));
  press('Simpan');
  await waitFor(() => expect(bought()).toEqual([]));
  expect(loadParkedOrders(shop.outlet.id)).toMatchObject([{ number: 1 }]);
  countOnServer('Air Mineral 600 ml', 3);
  // The till has to know the new count before the cart is taken up again, as that is when the
  // lines are cut down.
  await refreshInventoryLevelsCache(shop.outlet.id);
  renderInTill(<Parked />);
  press('Lanjutkan');
  await waitFor(() => expect(bought()).toEqual(['3 Air Mineral 600 ml 4000', '9 Air Mineral 600 ml 4000']));
});

test('a cleared cart is noted at once when the till is locked, and not when it came back', async () => {
  scan(WATER);
  press('Kosongkan belanjaan');
  // Undoing brings the line back and must leave no note. The single entry expected at the end
  // belongs to the second clearing.
  press('Urungkan');
  expect(bought()).toEqual(['1 Air Mineral 600 ml 4000']);
  press('Kosongkan belanjaan');
  // Locking the till ends the time for undoing, so the note must be in the queue straight away.
  await act(lockStaff);
  expect(loadLists().queue).toMatchObject([{ kind: 'cartCleared', lineCount: 1, amountMinor: 4_000 }]);
});

test('so is one that was put aside and then deleted', async () => {
  scan(WATER);
  press('Simpan');
  await waitFor(() => expect(bought()).toEqual([]));
  renderInTill(<Parked />);
  press(/^Hapus belanjaan/);
  press('Urungkan');
  // The undone deletion leaves the cart in the list, so it can be deleted a second time for good.
  expect(loadParkedOrders(shop.outlet.id)).toHaveLength(1);
  press(/^Hapus belanjaan/);
  await act(lockStaff);
  expect(loadLists().queue).toMatchObject([{ kind: 'cartCleared', lineCount: 1, amountMinor: 4_000 }]);
});

test('a power bank in a package is asked for its number', async () => {
  const power = shop.db.list(items).find(({ name_localized }) => name_localized['id-ID'] === 'Power Bank')!;
  const size = shop.db.first(itemVariants, { item_id: power.id })!;
  const names = { name_localized: { 'id-ID': 'Paket Daya' } };
  // The package is built through the owner's own requests: the item first, then a slot with
  // exactly one pick, then the power bank as its option. Each step needs the id from the one
  // before.
  const whole = { ...names, kind: 'bundle', unit_price_minor: 200_000 };
  const { item } = (await shop.owner.post('/v1/items', whole)).body;
  const slot = { name: 'Isi', min_pick: 1, max_pick: 1 };
  const { id } = (await shop.owner.post(`/v1/items/${item.id}/bundle-slots`, slot)).body;
  const option = { item_variant_id: size.id, upcharge_minor: 0 };
  await shop.owner.post(`/v1/bundle-slots/${id}/options`, option);
  // The till loaded its catalogue before the package existed, so it has to be fetched again.
  await act(refreshCatalog);
  const search = screen.getByRole('searchbox', { name: 'Scan atau cari barang' });
  fireEvent.change(search, { target: { value: 'paket daya' } });
  fireEvent.click(await screen.findByRole('button', { name: /^Paket Daya/ }));
  fireEvent.click(await screen.findByRole('button', { name: /^Tambah.*200\.000/ }));
  fireEvent.click(await screen.findByRole('checkbox', { name: /^PB-7Q58/ }));
  press('Simpan');
  // The number belongs to the part, not to the package that holds it.
  await waitFor(() =>
    expect(getCart().order.map(({ name, serialNos }) => [name, serialNos])).toEqual([
      ['Paket Daya', undefined],
      ['Power Bank', ['PB-7Q58']],
    ]),
  );
  // Whoever changes the package for another reason has the same piece in their hand.
  for (const name of [/^Ubah Paket Daya/, /^Ganti isi paket/, /^Simpan.*200\.000/])
    fireEvent.click(await screen.findByRole('button', { name }));
  await waitFor(() => expect(getOpenSheet()).toBeNull());
  expect(getCart().order[1]!.serialNos).toEqual(['PB-7Q58']);
  // One more has another piece in it, with a number of its own.
  press('Tambah satu');
  await screen.findByRole('button', { name: /^Tambah.*200\.000/ });
  // Until a number is picked for the second piece, the cart keeps its one package.
  expect(bought()).toEqual(['1 Paket Daya 200000', '1 Power Bank 0']);
});

test('pieces with serial numbers are picked one by one, and sold once', async () => {
  scan('2000000000060');
  fireEvent.click(await screen.findByRole('checkbox', { name: 'PB-7Q41' }));
  const field = screen.getByRole('textbox', { name: 'Scan atau ketik nomor seri' });
  // Typed in small letters, the number still has to find PB-7Q58.
  fireEvent.change(field, { target: { value: 'pb-7q58' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  press('Tambah 2 · Rp 378.000');
  // Two pieces of the same item stay two lines, so each keeps its own serial number; together they
  // cost 2 × 189,000 = 378,000.
  expect(bought()).toEqual(['1 Power Bank 189000', '1 Power Bank 189000']);
  expect(getCart().order.map(({ serialNos }) => serialNos)).toEqual([['PB-7Q41'], ['PB-7Q58']]);
});

test('the number of a piece sells it, unless somebody has it already', async () => {
  const piece = shop.db.first(serials, { serial_no: 'PB-7Q42' })!;
  // Marked as sold on the server before its number is scanned, as if another till had sold it.
  shop.db.update(serials, piece.id, { status: 'sold' });
  scan('PB-7Q58');
  await waitFor(() => expect(bought()).toEqual(['1 Power Bank 189000']));
  expect(getCart().order[0]?.serialNos).toEqual(['PB-7Q58']);
  // Three reasons for a refusal, each with its own message: already in this order, already sold,
  // and unknown. The cart must still have one line afterwards.
  for (const [code, why] of [
    ['PB-7Q58', 'PB-7Q58 sudah ada di pesanan ini'],
    ['PB-7Q42', 'PB-7Q42 sudah terjual'],
    ['PB-0000', 'Tidak ada barang dengan kode PB-0000'],
  ] as const) {
    scan(code);
    await screen.findByText(why);
  }
  expect(bought()).toHaveLength(1);
});

test('in the list of numbers, a scan that isn’t found doesn’t spoil the next one', async () => {
  const piece = shop.db.first(serials, { serial_no: 'PB-7Q41' })!;
  shop.db.update(serials, piece.id, { status: 'returned' });
  scan('2000000000060');
  await screen.findByRole('checkbox', { name: 'PB-7Q41, Dikembalikan' });
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Scan atau ketik nomor seri' });
  for (const code of ['PB-0000', 'PB-0001', 'PB-7Q58']) {
    // Appends to what the field holds, as a scanner's keys would. If a failed code stayed there,
    // the third scan would read "PB-0000PB-0001PB-7Q58" and find nothing.
    fireEvent.change(field, { target: { value: field.value + code } });
    fireEvent.keyDown(field, { key: 'Enter' });
  }
  expect(screen.getByRole('checkbox', { name: 'PB-7Q58' }).getAttribute('aria-checked')).toBe('true');
});

test('whoever sells by picture or by name sets the tiles so', async () => {
  const names = () =>
    screen.getAllByRole('button', { name: /, Rp / }).map((tile) => tile.getAttribute('aria-label'));
  expect(names()[0]).toMatch(/^Air Mineral/);
  act(() => setStrPref('phone.menuSort', 'alpha'));
  const [water, chicken] = names();
  expect(water).toMatch(/^Air Mineral 600 ml, Rp.4\.000/);
  expect(chicken).toMatch(/^Ayam Kampung, Rp.68\.000\/kg/);
  // Takes the setting back, so that it doesn't change the order of tiles for the tests that
  // follow.
  act(() => removePref('phone.menuSort'));
});

test('what has run out leaves the tiles where a device hides it, and is found by its name', async () => {
  countOnServer('Payung Lipat', 0);
  await refreshInventoryLevelsCache(shop.outlet.id);
  const umbrella = () => screen.queryByRole('button', { name: /^Payung Lipat/ });
  // By default an item that has run out keeps its tile, so it is the setting below that hides it.
  expect(umbrella()).not.toBeNull();
  act(() => setBoolPref('stock.hideSoldOut', true));
  expect(umbrella()).toBeNull();
  const search = screen.getByRole('searchbox', { name: 'Scan atau cari barang' });
  // A search by name goes past the setting, so the cashier can still find the item.
  fireEvent.change(search, { target: { value: 'payung' } });
  await waitFor(() => expect(umbrella()).not.toBeNull());
  fireEvent.change(search, { target: { value: '' } });
  act(() => removePref('stock.hideSoldOut'));
});

test('a quantity is typed, and earns the price for so many', () => {
  scan(NOODLES);
  press('Ketik jumlah, sekarang 1');
  // Typing "4" and "0" replaces the quantity of 1 with 40, which earns the lower price of 3,100.
  for (const key of ['4', '0', 'Lanjut']) press(key);
  expect(bought()).toEqual(['40 Mi Instan 3100']);
  // At 39 the line falls back to 3,500, so the price is worked out anew from the quantity and not
  // kept from before.
  press('Kurangi satu');
  expect(bought()).toEqual(['39 Mi Instan 3500']);
  // The wholesale price of 3,200 is taken on by the line that is already in the cart.
  act(() => changeOrderType('wholesale'));
  expect(bought()).toEqual(['39 Mi Instan 3200']);
});

test('goods that another till has registered meanwhile are sold as that one has them', async () => {
  scan('2000000000992');
  press('Daftarkan');
  const elsewhere = { name_localized: { 'id-ID': 'Korek' }, kind: 'good', unit_price_minor: 2_500 };
  // Another device registers the same code while the form is open here, with a different name and
  // price.
  await shop.owner.post('/v1/items', {
    client_event_id: crypto.randomUUID(),
    ...elsewhere,
    barcode: '2000000000992',
    is_inventory_tracked: true,
  });
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama' }), { target: { value: 'Korek api' } });
  press('Harga jual');
  for (const key of ['3', '000', 'Lanjut', 'Tambah']) press(key);
  // What was typed here, "Korek api" at 3,000, gives way to the item the server already has, and
  // the sale goes on with that.
  await waitFor(() => expect(bought()).toEqual(['1 Korek 2500']));
});
