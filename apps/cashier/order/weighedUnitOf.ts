import type { CatalogItem } from '@meradin/wire/catalog/items';

/** What an item is weighed in; nothing for what is counted. */
export const weighedUnitOf = (
  item: Partial<Pick<CatalogItem, 'kind' | 'weight_unit_label'>> | undefined,
): string | undefined => (item?.kind === 'weight' ? item.weight_unit_label?.trim() || 'gram' : undefined);
