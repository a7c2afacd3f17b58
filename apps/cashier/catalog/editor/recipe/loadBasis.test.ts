import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { type TextParams, translate } from '../../../i18n/translate';
import { loadUnit, recipeCostLabel } from './loadBasis';

const t = (key: string, params?: TextParams) => translate(key, 'ID', params);
const wash = { kind: 'weight', revenue_class: 'service', weight_unit_label: 'kg' };

test.each([
  ['fries by the ons', { kind: 'weight', weight_unit_label: 'ons' }, 'ons', 'Modal per ons'],
  ['a dish', { kind: 'menu_item' }, undefined, 'Modal per porsi'],
  ['a wash by the kilogram', wash, 'kg', 'Modal per kg'],
  ['a wash by the load', { ...wash, recipe_qty_basis: 'per_line' }, undefined, 'Modal sekali timbang'],
])('the recipe of %s is for one of what is sold', (_, item, unit, label) => {
  expect([loadUnit(t, item as CatalogItem), recipeCostLabel(t, item as CatalogItem)]).toEqual([unit, label]);
});
