/*
 * Tests the menu view with its editor against a running test server, from the key presses to what
 * is stored. Each test gets its shop from openMenuView, acts through the labels on screen, and
 * then compares three places: the texts shown, the catalog that the till holds, and the rows on
 * the server. Failures, delays and changes by a colleague are brought about at the server or in
 * its database. A bare getBy query is a check too, since it throws if there is no match or more
 * than one.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { TestBusiness } from '@meradin/server/testing';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { changeItem } from '../../../server/src/catalog/itemRows';
import { clearAllCaches } from '../../api/clearCaches';
import { pickFromGallery } from '../../kit/media/pickImage';
import { lockStaff } from '../../session/staffSession';
import { scanCode } from '../../testing/scanCode';
import { startTillServer } from '../../testing/startTillServer';
import { getEditing, hasUnsaved } from '../editor/editorStore';
import { getCatalog } from '../useCatalog';
import { enter, openMenuView, press, stored, type } from './menuView.fixture';

// Vitest lifts this above the imports, so the editor gets the mocked picker as well. The photo
// test gives it its answer.
vi.mock('../../kit/media/pickImage');

/**
 * Started once for the whole file. What a test needs for itself is set up before each one.
 */
const server = await startTillServer();
let shop: TestBusiness;

beforeEach(async () => {
  shop = await openMenuView(server);
});
// The catalog and the staff session live in modules and would outlast the test, so they are
// cleared for the next one.
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

/**
 * Looks inside the editor, because the button over the list has the same name and a search of the
 * whole screen would find both.
 */
const save = () =>
  fireEvent.click(within(screen.getByTestId('item-editor')).getByRole('button', { name: 'Tambah item' }));

/**
 * Reads the till's catalog, not the screen. Undefined means that the till doesn't offer the item,
 * or not yet, which is why most callers wait for it.
 */
const onTheGrid = (name: string) => getCatalog().products.find((product) => product.name === name);

test('a new item stands in the grid of the till at once, and the next one begins where it stood', async () => {
  press('Tambah item');
  // The space at the end is meant: the lookups below compare with the name without it, so it has
  // to be trimmed on the way.
  type('Nama', 'Es Jeruk ');
  // The price is entered key by key: 1, 5 and 000 make 15,000.
  enter('Harga jual', '1', '5', '000');
  fireEvent.click(within(screen.getByTestId('item-editor')).getByRole('button', { name: 'Non-Kopi' }));
  press('Rincian lainnya');
  press('Tempat lain');
  type('Tempat lain', 'Bar');
  press('Tambah');
  save();
  await screen.findByText('Es Jeruk sudah ada di kasir');
  await waitFor(() => expect(onTheGrid('Es Jeruk')).toMatchObject({ price: 15_000 }));
  // The list has one entry, and an array has to match in length too, so this also shows that the
  // item was stored once.
  expect(await stored(shop, 'Es Jeruk')).toMatchObject([{ kind: 'menu_item', kitchen_station: 'Bar' }]);

  screen.getByText('Isi modalnya, lihat untungnya');
  press('Tambah item lagi');
  // The station chosen for the first item is already pressed for the second.
  screen.getByRole('button', { name: 'Bar', pressed: true });

  type('Nama', 'Es Cincau');
  enter('Harga jual', '9', '000');
  press('Harga');
  enter('Modal per porsi', '4', '000');
  save();
  await screen.findByText('Es Cincau sudah ada di kasir');
  // The hint about the missing cost is gone, because this item was saved with one.
  expect(screen.queryByText('Isi modalnya, lihat untungnya')).toBeNull();
});

test('goods that are scanned while they are entered get the code, and not for a name', async () => {
  press('Tambah item');
  // Stands for a scanner that types: its digits are in the name field by the time the scan is
  // recognised.
  type('Nama', '8991002101234');
  scanCode('8991002101234', screen.getByRole('textbox', { name: 'Nama' }));
  await screen.findByText(/^Barcode 8991002101234 diisi/);
  // The code was taken out of the name again. Below, it is stored as the barcode.
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Nama' }).value).toBe('');
  type('Nama', 'Kopi Botol');
  enter('Harga jual', '9', '000');
  save();
  await screen.findByText('Kopi Botol sudah ada di kasir');
  expect(await stored(shop, 'Kopi Botol')).toMatchObject([{ barcode: '8991002101234' }]);
});

test('what is only counted is neither free nor at the till', async () => {
  press('Tambah item');
  type('Nama', 'Sabun Cuci Piring');
  // No price is entered, and yet the save goes through without the question whether the item is
  // free.
  fireEvent.click(screen.getByRole('switch', { name: /^Dijual di kasir/ }));
  save();
  await screen.findByText('Sabun Cuci Piring sudah tersimpan, tidak dijual di kasir');
});

test('a new category has its names in all languages, and its chip at the till', async () => {
  press('Tambah item');
  press('Kategori baru');
  type('Kategori baru', 'Minuman botol');
  press('Nama dalam bahasa lain');
  // Typed into the same field again, now with the other languages open. It replaces the first
  // name, as the exact comparison below shows.
  type('Kategori baru', 'Botol');
  type('Nama kategori, Inggris', 'Bottled');
  press('Tambah');
  // A function, so that each try of waitFor looks the chip up anew.
  const chip = () => within(screen.getByTestId('item-editor')).getByRole('button', { name: 'Botol' });
  await waitFor(() => expect(chip().getAttribute('aria-pressed')).toBe('true'));
  const { body } = await shop.owner.get('/v1/categories');
  expect(body.categories.at(-1).name_localized).toEqual({ 'id-ID': 'Botol', 'en-US': 'Bottled' });
  await waitFor(() => expect(getCatalog().cats).toContain('Botol'));

  press('Kategori baru');
  // Neither this category nor the station below is confirmed with its own button. Saving the item
  // has to take both along.
  type('Kategori baru', 'Camilan');
  press('Rincian lainnya');
  press('Tempat lain');
  type('Tempat lain', 'Gorengan');
  type('Nama', 'Keripik');
  enter('Harga jual', '8', '000');
  save();
  await screen.findByText('Keripik sudah ada di kasir');
  const { categories } = (await shop.owner.get('/v1/categories')).body;
  // Found by its name, since the item refers to the category by an id that the server gave it.
  const snacks = categories.find(
    (each: { name_localized: Record<string, string> }) => each.name_localized['id-ID'] === 'Camilan',
  );
  expect(await stored(shop, 'Keripik')).toMatchObject([
    { category_id: snacks.id, kitchen_station: 'Gorengan' },
  ]);
});

test('a photo that fails to arrive makes no second item', async () => {
  const picture = readFileSync(
    join(import.meta.dirname, '../../../server/src/sample/menuPictures/latte.webp'),
  );
  const file = new File([picture], 'teh.webp', { type: 'image/webp' });
  const photo = { uri: 'blob:teh', mimeType: file.type, fileName: file.name, sizeBytes: file.size, file };
  vi.mocked(pickFromGallery).mockResolvedValue(photo);
  // The answer to the upload is lost, while the item itself has been created before. The function
  // that comes back ends the failure.
  const mend = server.fail(/image$/, { dropAnswer: true });
  press('Tambah item');
  press('Foto');
  await screen.findByRole('button', { name: 'Hapus foto' });
  type('Nama', 'Teh Tarik');
  enter('Harga jual', '9', '000');
  save();
  await screen.findByText(/^Tidak ada koneksi ke server/);
  mend();
  // The button no longer says that an item is added: the editor knows that it exists, and the
  // second try changes it.
  press('Simpan perubahan');
  await screen.findByText('Tersimpan. Kasir langsung memakainya.');
  // One entry, with a photo: the retry made no second item.
  expect(await stored(shop, 'Teh Tarik')).toMatchObject([
    { image_url: expect.stringContaining('/item-photos/') },
  ]);
});

test('whoever corrects the price after a lost answer is not asked about the dish that they have just made', async () => {
  press('Tambah item');
  type('Nama', 'Soto Ayam');
  enter('Harga jual', '2', '5', '000');
  // Drops the answer to the first POST alone. The server has the dish, but the editor hasn't been
  // told.
  server.fail('/v1/items', { dropAnswer: true }, { times: 1, method: 'POST' });
  save();
  await screen.findByText(/^Tidak ada koneksi ke server/);
  // Waits until the till has read the dish from the server. From now on a check for equal names
  // could come across it.
  await waitFor(() => expect(onTheGrid('Soto Ayam')).toBeDefined());
  enter('Harga jual', '2', '0', '000');
  // Still the button for adding, as the editor has no answer yet. The save must neither ask about
  // the name nor make a second dish, and the corrected price of 20,000 has to win.
  save();
  await screen.findByText('Soto Ayam sudah ada di kasir');
  expect(await stored(shop, 'Soto Ayam')).toMatchObject([{ unit_price_minor: 20_000 }]);
});

test('a copy costs what was typed for each of its sizes', async () => {
  press(/^Kafe Latte/);
  press('Buat salinan');
  type('Nama', 'Mocha');
  enter('Harga jual · Besar', '4', '5', '000');
  save();
  await screen.findByText('Mocha sudah ada di kasir');
  const [mocha] = await stored(shop, 'Mocha');
  // The first size keeps the 32,000 of the original, and the second has the 45,000 that was typed.
  expect(mocha?.variants?.map((size) => size.unit_price_minor)).toEqual([32_000, 45_000]);
  // The saved copy is the new starting point of the editor, so leaving it would raise no question.
  expect(hasUnsaved(getEditing()!)).toBe(false);
});

test('a copy that was nearly weighed asks for the prices of its sizes again', () => {
  press(/^Kafe Latte/);
  // Changes the unit to kg and back to portions. The old prices don't return with the old unit, so
  // the save is refused on the spot and there is nothing to wait for.
  for (const label of ['Buat salinan', 'Harga', 'kg', 'Porsi']) press(label);
  save();
  screen.getByText('Isi harga tiap ukuran dalam satuan baru.');
});

test('another name asks for its translations, and a copy has none', async () => {
  press(/^Kafe Latte/);
  type('Nama', 'Jus Mangga');
  // The field for the translation shows up once the name has changed, before the details are
  // opened.
  type('Nama dalam bahasa Inggris', 'Mango juice');
  press('Rincian lainnya');
  // With the details open there must still be just one such field; two would make the query throw.
  screen.getByRole('textbox', { name: 'Nama dalam bahasa Inggris' });
  press('Simpan perubahan');
  await screen.findByText('Tersimpan. Kasir langsung memakainya.');
  expect((await stored(shop, 'Jus Mangga'))[0]?.name_localized).toMatchObject({ 'en-US': 'Mango juice' });
  press('Buat salinan');
  save();
  await screen.findByText('Jus Mangga (salinan) sudah ada di kasir');
  const [copy] = await stored(shop, 'Jus Mangga (salinan)');
  // An exact comparison: the English name of the original must not be carried over to a copy with
  // another name.
  expect(copy?.name_localized).toEqual({ 'id-ID': 'Jus Mangga (salinan)' });
});

test('a change leaves alone what a colleague has changed meanwhile', async () => {
  press(/^Bolu Pandan/);
  enter('Harga jual', '2', '1', '000');
  const [{ id }] = (await stored(shop, 'Bolu Pandan')) as [CatalogItem];
  // Written straight to the database, so the till hears nothing of it while its draft is open.
  changeItem(shop.db, id, { kitchen_station: 'Etalase' });
  press('Simpan perubahan');
  await screen.findByText('Tersimpan. Kasir langsung memakainya.');
  // Both changes stand side by side, as they touch different fields. That is why there is no
  // warning about another device either.
  expect(await stored(shop, 'Bolu Pandan')).toMatchObject([
    { unit_price_minor: 21_000, kitchen_station: 'Etalase' },
  ]);
  expect(screen.queryByText(/diubah di perangkat lain/)).toBeNull();

  enter('Harga jual', '2', '2', '000');
  // Now both change the same field: 25,000 by the colleague and 22,000 here. The price saved last
  // wins, but the editor says that there was another.
  changeItem(shop.db, id, { unit_price_minor: 25_000 });
  press('Simpan perubahan');
  await screen.findByText(/diubah di perangkat lain/);
  await waitFor(() => expect(onTheGrid('Bolu Pandan')).toMatchObject({ price: 22_000 }));
});

test('asks before an item is free, has the name of another, or is given up half done', async () => {
  press('Tambah item');
  // Small letters and two spaces, and it still has to count as the name of Kafe Latte.
  type('Nama', 'kafe  latte');
  save();
  // Choosing to fill in the price leads to its section, which is open afterwards.
  press('Isi harga');
  expect(screen.getByTestId('item-price').getAttribute('aria-expanded')).toBe('true');
  fireEvent.click(screen.getAllByRole('button', { name: 'Tutup' }).at(-1)!);
  save();
  // With the price settled, the question about the name comes next. It shows the item that already
  // has it, with category and price.
  press('Ya, gratis');
  screen.getByText(/Kafe Latte · Kopi · Rp 32.000/);
  press('Kembali');
  press(/^Bolu Pandan/);
  // Staying keeps the draft as it was typed, down to the two spaces. Only throwing it away opens
  // the other item.
  press('Lanjut mengubah');
  expect(screen.getByRole('textbox', { name: 'Nama' })).toHaveProperty('value', 'kafe  latte');
  press(/^Bolu Pandan/);
  press('Buang');
  expect(screen.getByRole('textbox', { name: 'Nama' })).toHaveProperty('value', 'Bolu Pandan');
  expect(await stored(shop, 'kafe latte')).toEqual([]);
});

test('whoever saves an item and goes on to the next one isn’t asked about what is kept', async () => {
  press(/^Bolu Pandan/);
  enter('Harga jual', '2', '1', '000');
  // Holds the answers back for 100 ms, so that the next row is pressed while the save is still
  // under way.
  server.fail(/items/, { delay: 100 });
  press('Simpan perubahan');
  press(/^Brownies Panggang/);
  // The question does come up at first, as the change isn't stored yet. It has to go away by
  // itself when the save succeeds, and the next item opens without an answer.
  screen.getByText('Buang perubahan?');
  const name = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Nama' }).value;
  await waitFor(() => expect(name()).toBe('Brownies Panggang'));
  expect(screen.queryByText('Buang perubahan?')).toBeNull();
  expect(await stored(shop, 'Bolu Pandan')).toMatchObject([{ unit_price_minor: 21_000 }]);
});

test('finds items in any language, by their code, and those that are not sold', async () => {
  press(/^Bolu Pandan/);
  fireEvent.click(screen.getByRole('switch', { name: 'Dijual di kasir' }));
  press('Simpan perubahan');
  // The till no longer offers it, but the menu list still has it under a filter that appears with
  // it.
  await waitFor(() => expect(onTheGrid('Bolu Pandan')).toBeUndefined());
  fireEvent.click(await screen.findByRole('button', { name: 'Tidak dijual' }));
  // The pattern fits the spoken label of a row, which has its price after a comma. Exactly one row
  // is left.
  expect(screen.getAllByRole('button', { name: /, Rp / })).toHaveLength(1);
  press('Semua');
  // The English name finds an item whose row shows the Indonesian one.
  type('Nama, SKU, atau barcode', 'palm sugar');
  // The list follows the search text with a delay, so the rows have to be waited for.
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Bolu Pandan/ })).toBeNull());
  screen.getByRole('button', { name: /^Es Kopi Susu Aren/ });
});

test('an item that was removed can come back, and one that was never sold can go for good', async () => {
  // The removal is confirmed in the question about remaining stock, whose button has the same name
  // as the one that opened it. Hence the search within the dialog.
  const remove = async (row: RegExp) => {
    press(row);
    press('Rincian lainnya');
    press('Hapus item ini');
    // Some of it is still on the shelf.
    const question = await screen.findByRole('dialog', { name: /^Masih ada/ });
    fireEvent.click(within(question).getByRole('button', { name: 'Hapus item ini' }));
  };
  const openRemoved = async () => {
    // The chip exists while there is a removed item, so it has to be waited for.
    fireEvent.click(await screen.findByRole('button', { name: 'Dihapus' }));
    press(/^Bolu Pandan/);
  };
  await remove(/^Bolu Pandan/);
  await openRemoved();
  await waitFor(() => expect(onTheGrid('Bolu Pandan')).toBeUndefined());
  press('Kembalikan');
  // Once the last removed item is back, its chip leaves too.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Dihapus' })).toBeNull());

  await remove(/^Bolu Pandan/);
  await openRemoved();
  press('Hapus selamanya');
  // The sheet and the question each have a button with this name. The last one belongs to the
  // question.
  fireEvent.click(screen.getAllByRole('button', { name: 'Hapus selamanya' }).at(-1)!);
  await screen.findByText('Bolu Pandan dihapus selamanya');
  expect(await stored(shop, 'Bolu Pandan')).toEqual([]);

  await waitFor(() => expect(screen.queryByRole('button', { name: 'Dihapus' })).toBeNull());
  await remove(/^Brownies Panggang/);
  // The second way back: undoing the removal right after it, without going through the sheet.
  fireEvent.click(await screen.findByRole('button', { name: /^Urungkan/ }));
  await screen.findByText('Brownies Panggang kembali ke menu');
  // The mark has to be gone from the item altogether, as MenuRow takes any value other than
  // undefined for archived.
  expect((await stored(shop, 'Brownies Panggang'))[0]).not.toHaveProperty('archived_at');
});
