import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { aMenuItem } from '../../till/menuItem.fixture';
import { labelOf } from './labelOf';

test.each<[Partial<CatalogItem>, number, RegExp]>([
  [{ kind: 'good' }, 28_000, /^Rp.28\.000$/],
  [{ kind: 'weight', weight_unit_label: 'kg' }, 28_000, /^Rp.28\.000\/kg$/],
  [{ kind: 'weight' }, 70, /^Rp.7\.000\/100 g$/],
])('the label of %j at %i says for how much that is', (more, price, text) => {
  expect(labelOf(aMenuItem('Keripik', price, more), '', 'id-ID')?.priceText).toMatch(text);
});
