/*
 * Picks the sheet for an item by the first test that fits, so their order matters: an item with
 * modifiers and several sizes gets the item sheet, not the size sheet.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getCatalog } from '../../catalog/useCatalog';
import { isPerKg } from '../../order/weighedWork';
import type { TillSheet } from '../sheets';

/** Where something has to be chosen before it can be sold; null where a tap says it all. */
export function choiceSheet(item: CatalogItem, name: string, sizeId?: string): TillSheet | null {
  const { variantsOf, groupsOf } = getCatalog();
  const about = { item, name, ...(sizeId && { sizeId }) };
  if (isBundle(item)) return { kind: 'bundle', item, name };
  if (item.kind === 'weight') return { kind: 'weight', ...about };
  if (isPerKg(item)) return { kind: 'kg', ...about };
  if (item.price_is_minimum) return { kind: 'item', ...about };
  // A group without modifiers offers no choice and opens nothing.
  if (groupsOf(item.id).some(({ modifiers }) => modifiers.length > 0)) return { kind: 'item', ...about };
  // With a size already given, an item of two sizes goes on to the serial check.
  if (variantsOf(item.id).length > 1 && !sizeId) return { kind: 'size', ...about };
  return item.tracks_serials ? { kind: 'serial', ...about } : null;
}
