import { isPaketComponent } from '@meradin/domain/bill/billLine';
import {
  leastToAdd,
  lineMinOrder,
  type MinOrderLine,
  minOrderShortByLine,
  minOrderShortfalls,
} from '@meradin/domain/catalog/minOrder';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { getCatalog } from '../catalog/useCatalog';
import type { CartLine } from '../order/cartLine';
import { type Cart, draftsOf } from './cart';
import { useCart } from './cartStore';

type Items = ReadonlyMap<string, CatalogItem>;

/** Parts of a package come as the package has them. */
const ownLines = (order: readonly CartLine[]) => order.filter((line) => !isPaketComponent(line));

const bySize = (order: readonly CartLine[]) =>
  ownLines(order).map((line) => ({ ...line, variantId: line.itemVariantId }));

/** Those of which a number has to be ordered: few, or none. */
const minOrderLines = (order: readonly CartLine[], items: Items): MinOrderLine[] =>
  ownLines(order).flatMap(({ id, itemId = '', qty, itemVariantId }) => {
    const least = lineMinOrder(items.get(itemId), itemVariantId);
    return least.minOrderQty ? { id, itemId, qty, ...least } : [];
  });

/** Something that is sold from three on begins with three, and goes on one by one. */
export const firstQty = (item: CatalogItem, { order }: Pick<Cart, 'order'>, size?: ItemVariant): number =>
  leastToAdd(item, size?.id, bySize(order.filter(({ itemId }) => itemId === item.id)));

let counted: { order: readonly CartLine[]; items: Items; short: ReadonlyMap<string, number> } | undefined;

/** Counted once for each change of the cart: every line asks. */
function shortByLine(order: readonly CartLine[], items: Items) {
  if (counted?.order !== order || counted.items !== items)
    counted = { order, items, short: minOrderShortByLine(minOrderLines(order, items)) };
  return counted.short;
}

/** How many more have to be ordered with this line; 0 when there are enough. */
export const useMinOrderShort = (lineId: string): number =>
  useCart(({ order }) => shortByLine(order, getCatalog().itemsById).get(lineId) ?? 0);

/** A draft of which too few are ordered. What the kitchen has is served, however many there are. */
export function shortDraft(
  cart: Cart,
  items: Items = getCatalog().itemsById,
): { line: CartLine; least: number; missing: number } | undefined {
  for (const { itemId, variantId, minOrderQty, quantity } of minOrderShortfalls(bySize(cart.order), (id) =>
    items.get(id),
  )) {
    const line = ownLines(draftsOf(cart)).find(
      (draft) =>
        draft.itemId === itemId &&
        (lineMinOrder(items.get(itemId), draft.itemVariantId).minOrderVariantId ?? '') === variantId,
    );
    if (line) return { line, least: minOrderQty, missing: minOrderQty - quantity };
  }
  return undefined;
}
