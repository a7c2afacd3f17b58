/*
 * Checks how the lines of a sale become kitchen lines, against one small catalog that the tests
 * share. The table sends one line at a time through `project` and compares just the fields its
 * case is about. The other tests cover what depends on several lines or categories: packages and
 * their parts, how far up a station is looked for, and dishes that get no ticket.
 */
import { MAIN_KITCHEN, resolveStation } from '@meradin/domain/kitchen/station';
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { ItemVariant } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { buildCatalogMaps } from '../catalog/catalogMaps';
import { aMenuItem } from '../till/menuItem.fixture';
import { type KitchenLineBody, projectKitchenLines } from './projectKitchenLines';

const category = (id: string, more: Partial<CatalogCategory> = {}): CatalogCategory => ({
  id,
  name_localized: { 'id-ID': id },
  display_order: 1,
  ...more,
});
const size = (name: string): ItemVariant => ({
  id: `${name}-id`,
  item_id: 'Latte',
  unit_price_minor: 30_000,
  name_localized: { 'id-ID': name },
});

/**
 * Neither Latte nor 'kopi' has a station, so Latte gets 'Bar' from 'minuman', two steps up. The
 * other items each depart from that: Soto has its own station with stray spaces, Madu is marked
 * with '-' as made by nobody, and Cendol names the main kitchen to get out of the bar.
 */
const catalog = buildCatalogMaps(
  [
    aMenuItem('Latte', 30_000, { category_id: 'kopi', variants: [size('Kecil'), size('Besar')] }),
    aMenuItem('Soto', 30_000, { kitchen_station: ' Dapur  panas ', category_id: 'kopi' }),
    aMenuItem('Daging', 90_000, { kind: 'weight', weight_unit_label: 'kg' }),
    aMenuItem('Madu', 45_000, { kitchen_station: '-', category_id: 'kopi' }),
    aMenuItem('Cendol', 15_000, { kitchen_station: MAIN_KITCHEN, category_id: 'kopi' }),
    // Only ever sold inside a package.
    aMenuItem('Sambal', 0, { is_sellable: false, category_id: 'kopi', sole_variant_id: 'sambal-v' }),
  ],
  [category('kopi', { parent_id: 'minuman' }), category('minuman', { kitchen_station: 'Bar' })],
);

/**
 * Each line counts as one unless it says otherwise, and names are read in Indonesian.
 */
const project = (...lines: Partial<KitchenLineBody>[]) =>
  projectKitchenLines(
    lines.map((line) => ({ quantity: 1, ...line })),
    catalog,
    'ID',
  );

// Spaces around a station are cut off, those within it stay. An unknown item is called by
// `kitchen_name`, then by its id, and in the end 'Item'.
test.each([
  [
    'a size of an item',
    { item_id: 'Latte', item_variant_id: 'Besar-id' },
    { name: 'Latte', variant: 'Besar' },
  ],
  ['the station above it', { item_id: 'Latte' }, { station: 'Bar' }],
  ['an item’s own station', { item_id: 'Soto' }, { station: 'Dapur  panas' }],
  ['what the main kitchen makes of a bar’s category', { item_id: 'Cendol' }, { station: undefined }],
  ['the line’s own station', { item_id: 'Soto', kitchen_station: 'Pas' }, { station: 'Pas' }],
  ['something weighed', { item_id: 'Daging', quantity: 0.5 }, { qty: 0.5, qtyUnitLabel: 'kg' }],
  [
    'a part known by its size',
    { item_id: '', item_variant_id: 'sambal-v' },
    { name: 'Sambal', station: 'Bar' },
  ],
  ['something new', { item_id: 'x1', kitchen_name: 'Bakso' }, { name: 'Bakso', station: undefined }],
  ['something without a name', { item_id: 'x1' }, { name: 'x1' }],
  ['nothing at all', {}, { name: 'Item' }],
  ['something typed in', { is_open_item: true, open_name: 'Kado', item_id: '' }, { name: 'Kado' }],
])('the kitchen reads %s', (_, line, expected) => {
  expect(project(line)[0]).toMatchObject(expected);
});

test('a package is cooked by its parts, which have its note; those of a later course stand for themselves', () => {
  // Soto is held and drops out, so Latte finds no package 'a' and stands alone. 'Paket' gives way
  // to its part Sambal, which takes over its allergy and puts its note before its own: "kacang,
  // pedas". The package may come after its part in the list.
  const [first, second, ...others] = project(
    { item_id: 'Soto', local_id: 'a', hold_for_later: true },
    { item_id: 'Latte', parent_local_id: 'a' },
    { item_id: 'Sambal', parent_local_id: 'b', note: 'pedas' },
    { is_open_item: true, open_name: 'Paket', local_id: 'b', note: 'kacang', allergy: true },
  );
  expect(first).not.toHaveProperty('bundleParentName');
  const ofPackage = { bundleParentName: 'Paket', bundleKey: 'b' };
  expect(second).toMatchObject({ name: 'Sambal', ...ofPackage, note: 'kacang, pedas', allergy: true });
  expect(others).toEqual([]);
});

test.each([
  [9, 'Bar'],
  [10, ''],
])('a station %i categories up counts as %j', (depth, station) => {
  // Each category points to the next and the last has the station. From '0', a chain of 9 is
  // searched to its end; in a chain of 10 the last one is out of reach.
  const chain = Array.from({ length: depth }, (_, at) =>
    category(`${at}`, at === depth - 1 ? { kitchen_station: 'Bar' } : { parent_id: `${at + 1}` }),
  );
  expect(resolveStation(undefined, '0', buildCatalogMaps([], chain).categoriesById)).toBe(station);
});

test('what nobody makes has no ticket', () => {
  // The expected list has one entry, so this also fails if Madu is still there.
  expect(project({ item_id: 'Madu' }, { item_id: 'Soto' })).toMatchObject([{ name: 'Soto' }]);
});
