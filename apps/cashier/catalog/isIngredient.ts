import type { CatalogItem } from '@meradin/wire/catalog/items';

/** Ingredients are stock, not menu: they are never sold and counted in a unit of their own. */
export const isIngredient = ({
  is_sellable,
  base_unit_label,
}: Pick<CatalogItem, 'is_sellable' | 'base_unit_label'>): boolean => !is_sellable && !!base_unit_label;
