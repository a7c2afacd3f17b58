/*
 * Checks how catalog items and stock levels become the rows of the stock list, and what is read
 * from those rows afterwards. Each test describes its goods by name; `rowsOf` makes items and
 * levels of them and sends both through `sortedByName`, `levelsToStockMap` and `stockRows`. The
 * results are then examined with the helpers that take finished rows, for filters, counting,
 * scanned codes and names. No server is involved.
 */
import { aLevel, levelsOf } from '@meradin/domain/stock/sizeLevel.fixture';
import { levelsToStockMap, type SizeLevel } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { findByCode, isIn, nameOfSize, onRecord, sortedByName, stockRows } from './stockRows';
import { stockLine } from './stockTexts';

type Levels = Partial<Omit<SizeLevel, 'quantity'>> & { quantity?: number };

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);

/** Items by their names, each with its stock. */
function rowsOf(stock: Record<string, { levels: SizeLevel[]; item?: Partial<CatalogItem> }>) {
  const names = Object.keys(stock);
  // The name serves as id, too. What a test gives under `item` is spread last, so it can switch
  // off the defaults, as Kopi does with tracking.
  const items = names.map((name) => ({
    ...({ id: name, kind: 'good', name_localized: { 'id-ID': name } } as unknown as CatalogItem),
    is_sellable: true,
    is_inventory_tracked: true,
    ...stock[name]!.item,
  }));
  // Replaces the fixture's `item_id`, since the stock map is looked up by the item's id.
  const levels = names.flatMap((name) => stock[name]!.levels.map((level) => ({ ...level, item_id: name })));
  return stockRows(sortedByName(items, 'id-ID'), levelsToStockMap(levels), 'id-ID');
}
const one = (level: Levels) => ({ levels: [aLevel({ last_movement_at: 'x', ...level })] });

test('what needs somebody comes first, and what nobody counts isn’t there', () => {
  const rows = rowsOf({
    Kopi: { ...one({}), item: { is_inventory_tracked: false } },
    Air: one({ quantity: 40 }),
    Kukis: one({ quantity: 0, never_counted: true }),
    'Gula cair': one({ quantity: 5, reorder_threshold: 5 }),
    'Gula aren': one({ quantity: 4, reorder_threshold: 5 }),
    Bolu: one({ quantity: 6, held_in_open_bills: { qty: '6' } }),
    Kaos: { levels: levelsOf(0, 4) },
    // Weight without pieces.
    Ayam: one({ quantity: 0.4, piece_unit_label: 'ekor', base_unit_label: 'kg', pieces: '0' }),
    Jus: one({ is_derived: true, limited_by_item_id: 'Susu' }),
    Susu: {
      levels: [aLevel({ quantity: 0, never_counted: true })],
      item: { is_sellable: false, base_unit_label: 'ml' },
    },
  });
  // Bolu has 6, all on open bills, so 0 are free and it is out. Gula cair has exactly its minimum
  // of 5 and is already low. Within a class names decide: Gula aren stands before Gula cair
  // although both are low.
  expect(rows.map((row) => [row.name, stockLine(t, row)])).toEqual([
    ['Bolu', 'Habis'],
    ['Kaos', 'Habis: S'],
    ['Gula aren', 'Menipis · minimal 5 pcs'],
    ['Gula cair', 'Menipis · minimal 5 pcs'],
    ['Ayam', 'Hitung ulang'],
    ['Kukis', 'Belum dihitung'],
    ['Air', 'Cukup'],
    ['Susu', 'Belum ada stok'],
    ['Jus', 'Dari resep · paling sedikit Susu'],
  ]);
  const named = (filter: 'short' | 'uncounted') =>
    rows.filter((row) => isIn(row, filter)).map(({ name }) => name);
  // Susu was never counted either, but is an ingredient without any stock yet: its class `none`
  // keeps it out of both lists.
  expect(named('short')).toEqual(['Bolu', 'Kaos', 'Gula aren', 'Gula cair']);
  expect(named('uncounted')).toEqual(['Ayam', 'Kukis']);
});

test('whoever counts finds what waits for customers, too, and nothing of what lies on open bills', () => {
  const [row] = rowsOf({
    Payung: one({
      quantity: 7,
      held_in_open_bills: { qty: '6' },
      held_in_open_titipan: { qty: '1' },
      reserved_for_preorders: { qty: '2' },
    }),
  });
  // Of 7, the 6 on open bills are gone from the shelf, which leaves 1 free. The 1 left for pickup
  // and the 2 for preorders are put aside, so a count should find 1 + 3 = 4.
  expect([row!.quantity, onRecord(row!.sizes[0]!)]).toEqual([1, 4]);
});

test('a scanned code stands for a size, else for its item', () => {
  const variants = ['s', 'm'].map((id) => ({ id, barcode: `899${id}` }));
  const rows = rowsOf({
    Kaos: { levels: levelsOf(3, 4), item: { sku: 'KS', variants: variants as CatalogItem['variants'] } },
    Topi: { ...one({}), item: { barcode: '77' } },
    Parfum: { ...one({}), item: { barcode: '0036000291452' } },
  });
  const find = (code: string) => {
    const found = findByCode(rows, code);
    // Keeps “no row” (`undefined`) apart from “a row, but no particular size” (a pair ending in
    // `undefined`).
    return found && [found.row.name, found.size?.variantId];
  };
  // Case and outer spaces don't matter. An item's own code names a size only if there is just one:
  // `ks` leaves it open for Kaos, `77` gives the only size of Topi. The 12 digits of a UPC find
  // the same code stored as 13 with a leading zero. A blank scan finds nothing.
  expect([' 899M ', 'ks', '77', '036000291452', '1', ' '].map(find)).toEqual([
    ['Kaos', 'm'],
    ['Kaos', undefined],
    ['Topi', 's'],
    ['Parfum', 's'],
    undefined,
    undefined,
  ]);
});

test('goods are called as in the list of the stock, and as they were written once nobody counts them', () => {
  const [shirt] = rowsOf({ Kaos: { levels: levelsOf(3, 4) } });
  const [small, large] = shirt!.sizes;
  expect([small, large].map((size) => nameOfSize(shirt, size!.variantId, 'Kaos lama'))).toEqual([
    `Kaos · ${small!.label}`,
    `Kaos · ${large!.label}`,
  ]);
  expect(nameOfSize(undefined, small!.variantId, 'Kaos lama')).toBe('Kaos lama');

  // It was sold without sizes at first.
  const levels = levelsOf(3, 4);
  const [plain, big] = levels.map(({ item_variant_id }) => item_variant_id);
  // The first variant has no name of its own, so its label falls back to the item's name, and
  // `sizeName` then leaves it out instead of writing “Lilin · Lilin”.
  const variants = [{ id: plain }, { id: big, name_localized: { 'id-ID': 'Besar' } }];
  const [candle] = rowsOf({ Lilin: { levels, item: { variants } as Partial<CatalogItem> } });
  expect([plain, big].map((id) => nameOfSize(candle, id!, '?'))).toEqual(['Lilin', 'Lilin · Besar']);
});
