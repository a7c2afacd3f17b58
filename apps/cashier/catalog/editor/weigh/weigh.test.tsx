/*
 * Checks the change between pieces and weight at three depths. The first two tests work the menu
 * screen by its Indonesian labels against a test server and then read back what was stored. The
 * third draws only `SellUnitPart` over the editor store, and the rest call the draft and recount
 * functions directly. Caches and the staff session are cleared after each test, since they would
 * otherwise carry over to the next.
 */
import { act, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../api/clearCaches';
import { saveCachedOutlets } from '../../../api/outlet/outlets';
import { openShop } from '../../../session/shop.fixture';
import { lockStaff } from '../../../session/staffSession';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { aMenuItem } from '../../../till/menuItem.fixture';
import { enter, openMenuView, press, stored } from '../../menu/menuView.fixture';
import { addItem, adoptServerRow, changeDraft, editItem, getEditing } from '../editorStore';
import { draftToPatchBody } from '../itemBodies';
import { toDraft } from '../itemDraft';
import { stockRecountBody } from './recount';
import { SellUnitPart } from './SellUnitPart';
import { sellIn } from './sellUnit';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

test('other prices end and the stock is counted anew before pieces are weighed', async () => {
  const shop = await openMenuView(server);
  const [brownies] = await stored(shop, 'Brownies Panggang');
  // A fixed price per piece, which can't stand for a kilogram. It gives the server something to
  // end.
  const takeaway = { channel: 'takeaway', mode: 'fixed', price_minor: 20_000 };
  await shop.owner.post(`/v1/items/${brownies?.id}/channel-prices`, takeaway);
  press(/^Brownies Panggang/);
  press('Harga');
  press('kg');
  // The keys 9, 0 and 000 make 90.000, which is stored as 90_000 below.
  enter('Harga per kg', '9', '0', '000');
  press('Simpan perubahan');
  // One press on save leads to two questions in turn: first the prices that end, then, after a
  // yes, the stock count. The change is only reported as saved once both are answered.
  await screen.findByText(/Bawa pulang: Rp.20\.000/);
  press('Ya, akhiri');
  await screen.findByText('Ada berapa kg sekarang?');
  enter('Stok', '2', 'Koma', '5');
  press('Simpan dengan hitungan ini');
  await screen.findByText('Tersimpan. Kasir langsung memakainya.');
  const [item] = await stored(shop, 'Brownies Panggang');
  expect(item).toMatchObject({ kind: 'weight', weight_unit_label: 'kg', unit_price_minor: 90_000 });
  // The fixed takeaway price is gone, while the markup in percent stays, as it applies to whatever
  // the new price is.
  expect(item?.channel_prices).toMatchObject([{ channel: 'gofood', markup_pct: '20' }]);
  const { body } = await shop.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet.id}`);
  // The count typed as 2,5 arrives as "2.5", on the variant that an item without sizes has.
  expect(body.levels).toContainEqual(
    expect.objectContaining({ item_variant_id: item?.sole_variant_id, quantity: '2.5' }),
  );
});

test('each size gets a price in the unit in which it is sold from now on', async () => {
  const shop = await openMenuView(server, undefined, /^Es Americano/);
  press(/^Es Americano/);
  press('Harga');
  press('kg');
  enter('Harga per kg · Reguler', '8', '0', '000');
  press('Simpan perubahan');
  // Only one of the two sizes has its price yet, so saving is held back. `getByText` doesn't wait:
  // the message has to be there right after the press.
  screen.getByText('Isi harga tiap ukuran dalam satuan baru.');
  enter('Harga per kg · Besar', '9', '0', '000');
  press('Simpan perubahan');
  await screen.findByText('Tersimpan. Kasir langsung memakainya.');
  const [item] = await stored(shop, 'Es Americano');
  // The item's own price is that of its first size.
  expect(item).toMatchObject({ kind: 'weight', unit_price_minor: 80_000 });
  expect(item?.variants?.map(({ unit_price_minor }) => unit_price_minor)).toEqual([80_000, 90_000]);
});

test('a wash that is priced by the kilogram is asked for no other unit, which would end its least weight', async () => {
  const { shop } = await openShop(server, { vertical: 'service' });
  await saveCachedOutlets([shop.outlet]);
  addItem();
  // Both fields matter: a service can be switched in this vertical, so only `isPerKg` hides the
  // choice.
  changeDraft({ kind: 'service', isPerKg: true });
  const { unmount } = renderInTill(<SellUnitPart />);
  expect(screen.queryByText('Dijual per')).toBeNull();
  // The store is changed outside of any React event, so `act` is needed for the mounted part to
  // draw again before the next check.
  act(() => changeDraft({ isPerKg: false }));
  screen.getByText('Dijual per');
  unmount();
});

test('another unit needs another price, and going back finds the old one', () => {
  const rice = toDraft(aMenuItem('Beras', 15_000, { kind: 'weight', weight_unit_label: 'kg' }), 'retail');
  expect(sellIn('gram', rice, 'retail')).toMatchObject({ kind: 'weight', priceMinor: 0 });
  expect(sellIn('kg', rice, 'retail')).toMatchObject({ kind: 'weight', priceMinor: 15_000 });
  expect(sellIn('', rice, 'retail')).toMatchObject({ kind: 'good', priceMinor: 0 });
  // The same weighed rice becomes a menu item in a food business and a good in retail, because a
  // weighed kind doesn't tell what it was by the piece.
  expect(sellIn('', rice, 'fnb').kind).toBe('menu_item');
});

test('a cost that nobody types with the new unit is left to the server, which knows what a gram has cost', () => {
  const byKilo = { kind: 'weight', weight_unit_label: 'kg', unit_cost_minor: 12_000 } as const;
  const rice = aMenuItem('Beras', 15_000, byKilo);
  const base = toDraft(rice, 'retail');
  // `sellIn` sets the cost to 0 along with the price, and only the price is entered anew. The body
  // must then leave the cost out instead of sending 0.
  const byGram = { ...base, ...sellIn('gram', base, 'retail'), priceMinor: 15 };
  const change = { weight_unit_label: 'gram', unit_price_minor: 15 };
  expect(draftToPatchBody(byGram, rice, 'retail')).toEqual(change);
  expect(draftToPatchBody({ ...byGram, costMinor: 13 }, rice, 'retail')).toEqual({
    ...change,
    unit_cost_minor: 13,
  });

  // Meanwhile somebody receives some, at another price for the kilogram.
  editItem({ ...rice, unit_cost_minor: undefined });
  // The unit is already gram in the draft when the server's row arrives with a cost of 12_000 for
  // a kilogram. Taking that over would make it the cost of one gram, so the draft has to keep 0.
  changeDraft({ ...sellIn('gram', base, 'retail'), priceMinor: 15 });
  adoptServerRow(rice);
  expect(getEditing()?.draft).toMatchObject({ priceMinor: 15, costMinor: 0 });
});

const needs = [{ outlet_id: 'o', item_variant_id: 'v' }];
// Dots are removed as thousands separators before the comma becomes a decimal point, and a point
// left at the end is cut off: "2," turns into "2." and then "2". An empty text or a word makes the
// whole body null, hence undefined here.
test.each([
  ['1.250,5', '1250.5'],
  ['2,', '2'],
  ['0', '0'],
  ['', undefined],
  ['dua', undefined],
])('a count of "%s" is %s', (typed, quantity) => {
  expect(stockRecountBody(needs, { 'o/v': typed })?.[0]?.quantity).toBe(quantity);
});
