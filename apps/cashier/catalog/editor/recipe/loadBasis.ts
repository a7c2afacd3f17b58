import { isService, recipeQtyBasisOf } from '@meradin/domain/costing/serviceRecipe';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Translate } from '../../../i18n/translate';
import { weighedUnitOf } from '../../../order/weighedUnitOf';

/** What the recipe of a wash is for, which is weighed. Undefined for all else: one is one. */
export const loadBasisOf = (item: CatalogItem) =>
  (item.kind === 'weight' || item.price_basis === 'per_kg') && isService(item)
    ? recipeQtyBasisOf(item)
    : undefined;

/** Its price is for a kilogram, so the cost of a whole load says nothing about the profit. */
export const isCostOfLoad = (item: CatalogItem): boolean =>
  !['measured_kg', undefined].includes(loadBasisOf(item));

/** What the amounts of a recipe are for, where that is weighed or counted in bags. */
export function loadUnit(t: Translate, item: CatalogItem): string | undefined {
  const basis = loadBasisOf(item);
  if (!basis) return weighedUnitOf(item);
  return basis === 'per_bag' ? t('service.bag') : basis === 'measured_kg' ? 'kg' : undefined;
}

export function recipeCostLabel(t: Translate, item: CatalogItem): string {
  if (loadBasisOf(item) === 'per_line') return t('service.costOfLoad');
  const unit = loadUnit(t, item);
  return unit ? t('recipe.costOfTpl', { unit }) : t('recipe.cost');
}
