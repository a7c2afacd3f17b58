import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem } from '@meradin/wire/catalog/items';

/** Whether people can come to it together: it has one price for each of them. */
export const isClassItem = (item: CatalogItem): boolean =>
  !item.archived_at &&
  !item.price_is_minimum &&
  item.price_basis !== 'per_kg' &&
  !isBundle(item) &&
  (item.kind === 'service' || (item.kind === 'menu_item' && item.revenue_class_resolved === 'service'));
