/*
 * Fills the catalog store with a few goods, each standing for one outcome of a scan, and checks
 * what `findScanned` makes of a code. The store is loaded anew before each test, because the last
 * test replaces it with an unloaded one.
 */
import type { CatalogItem, ModifierGroup } from '@meradin/wire/catalog/items';
import { beforeEach, expect, test } from 'vitest';
import { aMenuItem } from '../till/menuItem.fixture';
import { buildCatalogMaps } from './catalogMaps';
import { catalogLoad } from './catalogStore';
import { findScanned, itemIdOfCode } from './findScanned';
import { projectCatalog } from './projectCatalog';
import { getCatalog } from './useCatalog';

const size = (id: string, barcode: string, archived_at?: string) => ({
  id,
  item_id: 'Kaos',
  barcode,
  unit_price_minor: 1,
  archived_at,
});
/**
 * The group demands one option, but that only leads to a question where there is one to pick:
 * "Kopi" has an option and must be chosen, "Teh" has none and is added at once.
 */
const required = { id: 'g', is_required: true, selection_min: 1, selection_max: 1 };
const goods: [string, Partial<CatalogItem>][] = [
  ['Air', { barcode: '0012345678905', sku: 'AIR-1' }],
  ['Kaos', { variants: [size('S', '20000039'), size('L', '20000053'), size('XL', '20000060', 'x')] }],
  ['Beras', { kind: 'weight', barcode: '20000101' }],
  [
    'Kopi',
    { barcode: '20000118', modifier_groups: [{ ...required, modifiers: [{ id: 'o' }] }] as ModifierGroup[] },
  ],
  [
    'Teh',
    { barcode: '20000125', modifier_groups: [{ ...required, modifiers: [] }] as unknown as ModifierGroup[] },
  ],
  ['Senter', { barcode: '20000132', temp_out_until: '2999-01-01T00:00:00Z' }],
];

beforeEach(() => {
  const items = goods.map(([name, more]) => aMenuItem(name, 1, more));
  const view = projectCatalog(buildCatalogMaps(items, []), 'id-ID');
  // The last one has no tile here.
  const hidden = aMenuItem('Payung', 1, { barcode: '20000149' });
  // "Payung" is put into `itemsById` alone, after the projection, so its code is known although
  // the view doesn't show it.
  catalogLoad.set({
    status: 'ok',
    data: { ...view, itemsById: new Map([...view.itemsById, [hidden.id, hidden]]) },
  });
});

// A code is also found without its first zero, or in other capitals with spaces around it. The
// archived size is no longer found, and its eight digits make it "unknown"; seven digits are too
// few for that and give "miss".
test.each([
  ['0012345678905', 'add Air'],
  ['012345678905', 'add Air'],
  [' air-1 ', 'add Air'],
  ['20000053', 'add Kaos L'],
  ['20000060', 'unknown 20000060'],
  ['20000101', 'choose Beras'],
  ['20000118', 'choose Kopi'],
  ['20000125', 'add Teh'],
  ['20000132', 'out Senter'],
  ['20000149', 'hidden Payung'],
  ['0000000', 'miss 0000000'],
  ['', 'miss '],
])('the code "%s" gives: %s', (code, expected) => {
  const found = findScanned(code);
  const what =
    'item' in found
      ? [found.item.id, found.size?.id].filter(Boolean).join(' ')
      : 'name' in found
        ? found.name
        : found.code;
  expect(`${found.kind} ${what}`).toBe(expected);
});

test('a search finds an item by the code of a size, and an unloaded list knows nothing', () => {
  expect(itemIdOfCode('20000039', getCatalog())).toBe('Kaos');
  // The code that was just found now gives "notLoaded" rather than "unknown", so goods aren't
  // taken for new ones while the list is still loading.
  catalogLoad.set({ status: 'loading' });
  expect(findScanned('20000039')).toEqual({ kind: 'notLoaded', code: '20000039' });
});
