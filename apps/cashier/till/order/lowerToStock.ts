import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { decideStockCap, lowerLinesTo } from '@meradin/domain/stock/stockCap';
import { sum } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { currentStatus } from '../../api/online/onlineStatus';
import { getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { freshScopeOf, isStockCapped, scopeOf } from '../../cart/stockGuard';
import { goingHome } from '../../cart/visitParts';
import { getCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';

export interface ShortGoods {
  name: string;
  available: number;
  from: number;
  /** Missing where the cashier has to look: nobody knows the stock, or the lines can't be lowered. */
  to?: number;
}

const isLowerable = (line: CartLine) =>
  !line.preorderMark && !line.qtyUnitLabel && !line.serialNos?.length && !line.parentLocalId;

/** While a cart was put aside, others may have bought what is in it: takes off what isn't there any more. */
export async function lowerToStock(): Promise<ShortGoods[]> {
  const { epoch, order } = getCart();
  const { knownItemsById, variantsOf } = getCatalog();
  const groups = new Map<string, { item: CatalogItem; sizeId: string | undefined; name: string }>();
  for (const line of goingHome(order)) {
    const item = line.isOpenItem ? undefined : knownItemsById.get(line.itemId ?? '');
    if (!item || isBundle(item) || !isLowerable(line) || !isStockCapped(item)) continue;
    const sizeId = variantsOf(item.id).length > 1 ? line.itemVariantId : undefined;
    groups.set(`${item.id} ${sizeId ?? ''}`, { item, sizeId, name: line.name });
  }
  const short = await Promise.all([...groups.values()].map((group) => lowerGroup(group, epoch)));
  return short.flatMap((each) => each ?? []);
}

async function lowerGroup(
  { item, sizeId, name }: { item: CatalogItem; sizeId: string | undefined; name: string },
  epoch: number,
): Promise<ShortGoods | null> {
  const counts = (line: CartLine) =>
    line.itemId === item.id && !line.isOpenItem && (!sizeId || line.itemVariantId === sizeId);
  const quantityOf = (isMeant: (line: CartLine) => boolean) =>
    sum(
      goingHome(getCart().order)
        .filter(isMeant)
        .map(({ qty }) => qty),
    );

  // As if all of them were added to an empty cart.
  const decision = await decideStockCap({
    stock: scopeOf({ item, sizeId }).stock,
    inCart: 0,
    adding: quantityOf(counts),
    allowOversell: false,
    online: currentStatus() === 'online',
    refetch: async () => ({ stock: (await freshScopeOf({ item, sizeId })).stock, inCart: 0 }),
  });
  if (decision.kind === 'ok' || getCart().epoch !== epoch) return null;
  const { available, stale } = decision;
  const from = quantityOf(counts);
  const excess = from - available;
  if (excess <= 0) return null;
  const canLower = (line: CartLine) => counts(line) && isLowerable(line);
  const lowerable = quantityOf(canLower);
  if (stale || excess > lowerable) return { name, available, from };
  changeOrder((cart) => ({ ...cart, order: lowerLinesTo(cart.order, canLower, lowerable - excess) }));
  return { name, available, from, to: quantityOf(counts) };
}
