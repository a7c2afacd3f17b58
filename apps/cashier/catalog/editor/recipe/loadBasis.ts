import { isService, recipeQtyBasisOf } from '@meradin/domain/costing/serviceRecipe';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Translate } from '../../../i18n/translate';

/** What the recipe of a wash is for, which is weighed. Undefined for all else: one is one. */
export const loadBasisOf = (item: CatalogItem) =>
  (item.kind === 'weight' || item.price_basis === 'per_kg') && isService(item)
    ? recipeQtyBasisOf(item)
    : undefined;

/** Its price is for a kilogram, so the cost of a whole load says nothing about the profit. */
export const isCostOfLoad = (item: CatalogItem): boolean =>
  !['measured_kg', undefined].includes(loadBasisOf(item));

export function recipeCostLabel(t: Translate, item: CatalogItem): string {
  if (isCostOfLoad(item)) return t('service.costOfLoad');
  return loadBasisOf(item) ? t('recipe.costOfTpl', { unit: 'kg' }) : t('recipe.cost');
}
