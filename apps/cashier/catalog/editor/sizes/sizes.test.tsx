import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { outlets } from '../../../../server/src/outlet/outlets';
import { bookCount } from '../../../../server/src/stock/ledger';
import { clearAllCaches } from '../../../api/clearCaches';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { emitStreamSignal } from '../../../api/stream/streamSignals';
import { lockStaff } from '../../../session/staffSession';
import { scanCode } from '../../../testing/scanCode';
import { startTillServer } from '../../../testing/startTillServer';
import { enter, openMenuView, press, stored } from '../../menu/menuView.fixture';
import { addCustomSize, buildGenerateBody, toggleSize } from './sizeRows';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const leave = () => fireEvent.click(screen.getAllByRole('button', { name: 'Tutup' }).at(-1)!);

test('sizes are added in one go, once, though the answer got lost; one can be stopped and sold again', async () => {
  const shop = await openMenuView(server);
  const sizes = async () =>
    (await stored(shop, 'Kopi Tubruk'))[0]?.variants?.map((size) => [
      size.name_localized?.['id-ID'],
      size.unit_price_minor,
    ]);
  press(/^Kopi Tubruk/);
  press('Ukuran');
  press('Tambah ukuran');
  press('Kecil');
  expect(screen.getByText(/Pilih satu ukuran lagi/)).toBeTruthy();
  press('Besar');
  enter('Harga Besar', '2', '4', '000');

  server.fail(/variants.generate$/, { dropAnswer: true }, { times: 1 });
  press('Tambah 2 ukuran');
  await screen.findByText(/Belum ada jawaban dari server/);
  // The menu brings them before the person presses again.
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  await screen.findByRole('button', { name: 'Kecil, sudah ada' });
  press('Kirim lagi');
  await screen.findByText(/^2 ukuran ditambahkan/);
  await screen.findByRole('button', { name: 'Besar' });
  expect(await sizes()).toEqual([
    ['Kecil', 16_000],
    ['Besar', 24_000],
  ]);

  press('Kecil');
  leave();
  expect(screen.queryByRole('dialog')).toBeNull();
  press('Kecil');
  enter('Harga jual', '2', '0', '000');
  leave();
  // The pad has only filled the field.
  press('Lanjut mengubah');
  leave();
  press('Buang');
  press('Kecil');
  scanCode('8991002100001');
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Barcode' }).value).toBe('8991002100001');
  press('Berhenti jual');
  await screen.findByRole('button', { name: 'Jual lagi Kecil' });
  expect(await sizes()).toEqual([['Besar', 24_000]]);
  press(/^Urungkan/);
  await waitFor(async () => expect(await sizes()).toHaveLength(2));
});

test('what is sold today goes on as the size that costs the same, whichever is named first', async () => {
  const shop = await openMenuView(server);
  const [before] = await stored(shop, 'Kopi Tubruk');
  press(/^Kopi Tubruk/);
  press('Ukuran');
  press('Tambah ukuran');
  press('Besar');
  enter('Harga Besar', '2', '4', '000');
  press('Reguler');
  press('Tambah 2 ukuran');
  await screen.findByText(/^2 ukuran ditambahkan/);
  const [first] = (await stored(shop, 'Kopi Tubruk'))[0]!.variants!;
  expect(first).toMatchObject({ id: before!.sole_variant_id, name_localized: { 'id-ID': 'Reguler' } });
});

test('before a size is stopped that lies on a shelf, also at another outlet, somebody says that it may go', async () => {
  const shop = await openMenuView(server);
  await refreshOutletsCache();
  press(/^Bolu Pandan/);
  press('Ukuran');
  press('Tambah ukuran');
  press('Kecil');
  press('Besar');
  enter('Stok sekarang · Kecil', '5');
  enter('Harga Besar', '2', '4', '000');
  press('Tambah 2 ukuran');
  await screen.findByText(/^2 ukuran ditambahkan/);
  fireEvent.click(await screen.findByRole('button', { name: 'Kecil' }));
  await screen.findByRole('button', { name: 'Ingatkan kalau tinggal' });
  press('Berhenti jual');
  await screen.findByText(/^Masih ada 5 .*Bolu Pandan Kecil di rak/);
  press('Batal');
  leave();

  const [, large] = (await stored(shop, 'Bolu Pandan'))[0]!.variants!;
  const elsewhere = shop.db.insert(outlets, { ...shop.outlet, id: undefined, name: 'Bekasi' });
  const there = { outlet_id: elsewhere.id, item_variant_id: large!.id };
  bookCount(shop.db, { ...there, counted: 3, at: new Date().toISOString() });
  fireEvent.click(await screen.findByRole('button', { name: 'Besar' }));
  press('Berhenti jual');
  await screen.findByText('Masih ada Bolu Pandan Besar: 3 di Bekasi');
  press('Batal');
  expect((await stored(shop, 'Bolu Pandan'))[0]?.variants).toHaveLength(2);
});

test('rows of sizes keep their names apart, and wait for their prices', () => {
  const rows = toggleSize(toggleSize([], 'M', '1000'), 'XL', '');
  expect(toggleSize(rows, ' m ', '')).toMatchObject([{ label: 'XL' }]);
  expect(addCustomSize(rows, 'xl ', '1')).toEqual(rows);
  expect(addCustomSize(rows, 'x'.repeat(41), '1')).toEqual(rows);
  expect(buildGenerateBody(rows, new Set())).toBeNull();
  const priced = rows.map((row) => ({
    ...row,
    priceText: '1000',
    stockText: row.label === 'M' ? '007' : '',
  }));
  expect(buildGenerateBody(priced, new Set(['m']))).toBeNull();
  expect(buildGenerateBody(priced, new Set(), 'here')).toEqual({
    sizes: [
      { label: 'M', unit_price_minor: 1000, stock_quantity: '7' },
      { label: 'XL', unit_price_minor: 1000 },
    ],
    stock_outlet_id: 'here',
  });
  // Somebody has counted only what stays beside them.
  expect(buildGenerateBody(addCustomSize([], 'L', '1000'), new Set(), 'here', '5')).toEqual({
    sizes: [{ label: 'L', unit_price_minor: 1000 }],
    stock_outlet_id: 'here',
    kept_stock_quantity: '5',
  });
});
