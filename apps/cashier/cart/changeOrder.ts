import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getCatalog } from '../catalog/useCatalog';
import type { CartLine } from '../order/cartLine';
import { channelForOrderType, tierLineUnitPrice } from '../order/itemPrice';
import type { Cart } from './cart';
import { changeCart } from './cartStore';
import { unitPrice } from './newLine';

/** For moves that may change what things cost: how many there are, or how the order is served. */
export const changeOrder = (move: (cart: Cart) => Cart) =>
  changeCart((cart) => {
    const next = move(cart);
    return next === cart ? cart : repriceFnbTierLines(next, getCatalog().itemsById);
  });

/** What the catalog no longer has keeps its price, and so does everything that is at the kitchen. */
export function repriceFnbTierLines(cart: Cart, itemsById: ReadonlyMap<string, CatalogItem>): Cart {
  const type = cart.platform ?? cart.orderType;
  const reprice = (line: CartLine, at: number): CartLine => {
    const item = itemsById.get(line.itemId ?? '');
    if (
      at < cart.baseline ||
      cart.sending.includes(line.id) ||
      !item ||
      line.basePrice === undefined ||
      line.parentLocalId
    )
      return line;
    const size = line.variantLabel ? item.variants?.find(({ id }) => id === line.itemVariantId) : undefined;
    const base = unitPrice(item, cart, size);
    const price = tierLineUnitPrice({
      tiers: item.qty_price_tiers,
      variantId: line.itemVariantId,
      channel: channelForOrderType(type),
      qty: line.qty,
      base,
      optionsPerUnit: line.optionsPerUnit,
      kind: { weighed: line.qtyUnitLabel !== undefined },
    });
    return price === line.price && base === line.basePrice
      ? line
      : { ...line, basePrice: base, price: Math.max(0, price) };
  };
  const order = cart.order.map(reprice);
  return order.some((line, at) => line !== cart.order[at]) ? { ...cart, order } : cart;
}
