import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getCatalog } from '../catalog/useCatalog';
import type { NewCartLine } from '../order/cartLine';
import { channelForOrderType, tierLineUnitPrice } from '../order/itemPrice';
import { pricingOrderType } from '../order/orderType';
import { weighedUnitOf } from '../order/weighedUnitOf';
import type { Cart } from './cart';
import { changeCart } from './cartStore';
import { type Priced, unitPrice } from './newLine';

/** For moves that may change what things cost: how many there are, or how the order is served. */
export const changeOrder = (move: (cart: Cart) => Cart) =>
  changeCart((cart) => {
    const next = move(cart);
    return next === cart ? cart : repriceFnbTierLines(next, getCatalog().itemsById);
  });

/** What the catalog no longer has keeps its price, and so does everything that is at the kitchen. */
export function repriceFnbTierLines(cart: Cart, itemsById: ReadonlyMap<string, CatalogItem>): Cart {
  const order = cart.order.map((line, at) => {
    const item = itemsById.get(line.itemId ?? '');
    const stays = at < cart.baseline || cart.sending.includes(line.id) || line.parentLocalId;
    return item && !stays ? repriced(line, item, cart) : line;
  });
  return order.some((line, at) => line !== cart.order[at]) ? { ...cart, order } : cart;
}

/** With the price that its quantity earns in this order. */
export function repriced<Line extends NewCartLine>(line: Line, item: CatalogItem, priced: Priced): Line {
  // What was agreed on, and what was weighed, stays.
  if (line.minPrice !== undefined || line.weighed || line.paketUse || line.bookingLineId) return line;
  // A price in pieces says nothing of what is weighed by now.
  if (line.basePrice === undefined || line.qtyUnitLabel !== weighedUnitOf(item)) return line;
  const size = line.variantLabel ? item.variants?.find(({ id }) => id === line.itemVariantId) : undefined;
  const base = unitPrice(item, priced, size);
  const price = tierLineUnitPrice({
    tiers: item.qty_price_tiers,
    variantId: line.itemVariantId,
    channel: channelForOrderType(pricingOrderType(priced.orderType, priced.platform)),
    qty: line.qty,
    base,
    optionsPerUnit: line.optionsPerUnit,
    kind: { weighed: line.qtyUnitLabel !== undefined },
  });
  return price === line.price && base === line.basePrice
    ? line
    : { ...line, basePrice: base, price: Math.max(0, price) };
}
