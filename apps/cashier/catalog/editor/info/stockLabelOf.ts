import type { CatalogItem } from '@meradin/wire/catalog/items';

/** What its stock is kept in; null for pieces. */
export const stockLabelOf = ({ base_unit_label, weight_unit_label, kind }: CatalogItem): string | null =>
  base_unit_label || (kind === 'weight' ? weight_unit_label || 'gram' : null);
