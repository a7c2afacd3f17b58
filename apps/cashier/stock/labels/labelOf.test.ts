/*
 * Checks the price text for pieces and for weighed goods, and the language of a label's name.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { aMenuItem } from '../../till/menuItem.fixture';
import { labelOf } from './labelOf';

// Without a unit label the price is per gram and shown for 100 g: 70 becomes 7.000. The dot after
// "Rp" accepts whichever kind of space the formatter puts there.
test.each<[Partial<CatalogItem>, number, RegExp]>([
  [{ kind: 'good' }, 28_000, /^Rp.28\.000$/],
  [{ kind: 'weight', weight_unit_label: 'kg' }, 28_000, /^Rp.28\.000\/kg$/],
  [{ kind: 'weight' }, 70, /^Rp.7\.000\/100 g$/],
])('the label of %j at %i says for how much that is', (more, price, text) => {
  expect(labelOf(aMenuItem('Keripik', price, more), '', 'id-ID')?.priceText).toMatch(text);
});

test('a label names item and size in the same language', () => {
  const size = (id: string, en: string) => ({
    id,
    item_id: 'Keripik',
    name_localized: { 'id-ID': id, 'en-US': en },
    unit_price_minor: 9_000,
  });
  // Two sizes are needed here, as a single one isn't named on the label.
  const crisps = aMenuItem('Keripik', 9_000, {
    name_localized: { 'id-ID': 'Keripik', 'en-US': 'Crisps' },
    variants: [size('Kecil', 'Small'), size('Besar', 'Large')],
  });
  expect(labelOf(crisps, 'Besar', 'en-US')?.name).toBe('Crisps Large');
});
