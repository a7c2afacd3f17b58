import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getCatalog } from '../catalog/useCatalog';
import type { NewCartLine } from '../order/cartLine';
import { channelForOrderType, tierLineUnitPrice } from '../order/itemPrice';
import { pricingOrderType } from '../order/orderType';
import { hasOwnPrice } from '../order/serviceLine';
import { weighedUnitOf } from '../order/weighedUnitOf';
import type { Cart } from './cart';
import { changeCart } from './cartStore';
import { type Priced, unitPrice } from './newLine';

/**
 * For moves that may change what things cost: how many there are, or how the order is served. `cameFrom` says how lines
 * were served that come along from another order.
 */
export const changeOrder = (move: (cart: Cart) => Cart, cameFrom?: Priced) =>
  changeCart((cart) => {
    const next = move(cart);
    return next === cart ? cart : repriceFnbTierLines(next, getCatalog().itemsById, cart, cameFrom);
  });

/**
 * What the guest has heard stays, whatever the owner changes meanwhile: a draft that nobody touched keeps its price. So
 * does what the catalog no longer has, and everything that is at the kitchen.
 */
export function repriceFnbTierLines(
  cart: Cart,
  itemsById: ReadonlyMap<string, CatalogItem>,
  before: Cart,
  cameFrom: Priced = before,
): Cart {
  const known = new Map(before.order.map((line) => [line.id, line]));
  const isServedAlike = before.orderType === cart.orderType && before.platform === cart.platform;
  const order = cart.order.map((line, at) => {
    const was = known.get(line.id);
    const item = itemsById.get(line.itemId ?? '');
    const stays =
      (was === line && isServedAlike) ||
      at < cart.baseline ||
      cart.sending.includes(line.id) ||
      line.parentLocalId;
    return item && !stays ? repriced(line, item, cart, was ? before : cameFrom) : line;
  });
  return order.some((line, at) => line !== cart.order[at]) ? { ...cart, order } : cart;
}

/**
 * With the price that its quantity earns in this order. One unit costs what it did when it was added, unless this way
 * of serving has another price than the one before.
 */
export function repriced<Line extends NewCartLine>(
  line: Line,
  item: CatalogItem,
  priced: Priced,
  before: Priced = priced,
): Line {
  if (hasOwnPrice(line)) return line;
  // A price in pieces says nothing of what is weighed by now.
  if (line.basePrice === undefined || line.qtyUnitLabel !== weighedUnitOf(item)) return line;
  const size = line.variantLabel ? item.variants?.find(({ id }) => id === line.itemVariantId) : undefined;
  const today = unitPrice(item, priced, size);
  const base = unitPrice(item, before, size) === today ? line.basePrice : today;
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
