import { tiersForVariant } from '@meradin/domain/catalog/menuPrice';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CartLine } from '../order/cartLine';
import { channelForOrderType } from '../order/itemPrice';
import { pricingOrderType } from '../order/orderType';
import { hasOwnPrice } from '../order/serviceLine';
import type { Cart } from './cart';
import { type Priced, unitPrice } from './newLine';

/** Why a line costs less than one of it on the shelf, and what that would be. */
export type PriceFact = { kind: 'tier'; min: number; was: number } | { kind: 'wholesale'; was: number };

export function linePriceFact(
  line: CartLine,
  item: CatalogItem | undefined,
  { orderType, platform }: Priced,
): PriceFact | null {
  const { basePrice, optionsPerUnit = 0, price, qty } = line;
  if (!item || basePrice === undefined || line.isOpenItem || line.parentLocalId || line.qtyUnitLabel)
    return null;
  if (hasOwnPrice(line)) return null;
  const size = line.variantLabel ? item.variants?.find(({ id }) => id === line.itemVariantId) : undefined;
  const was = unitPrice(
    item,
    { orderType: orderType === 'wholesale' ? 'retail' : orderType, platform },
    size,
  );
  const shelf = was + optionsPerUnit;
  if (price >= shelf) return null;
  if (price === basePrice + optionsPerUnit)
    return orderType === 'wholesale' ? { kind: 'wholesale', was: shelf } : null;
  const channel = channelForOrderType(pricingOrderType(orderType, platform));
  const earned = (tiersForVariant(item.qty_price_tiers, line.itemVariantId) ?? [])
    .filter((tier) => (tier.channel ?? channel) === channel && tier.minQty <= qty)
    .map(({ minQty }) => minQty);
  return { kind: 'tier', min: Math.max(0, ...earned), was: shelf };
}

/** What the customer saves by buying much. */
export const cartPriceSavings = (cart: Cart, itemsById: ReadonlyMap<string, CatalogItem>): number =>
  cart.order.reduce((saved, line) => {
    const fact = linePriceFact(line, itemsById.get(line.itemId ?? ''), cart);
    return fact ? saved + (fact.was - line.price) * line.qty : saved;
  }, 0);
