import { useEffect } from 'react';
import { getTillKind, useTillKind } from '../order/tillKind';
import type { Cart } from './cart';
import { getCart, useCart } from './cartStore';
import { changeOrder } from './changeOrder';
import { useOfferedOrderTypes } from './orderTypes';

/** How the next order begins after this one. Nobody shall get the wholesale prices of who came before. */
export function nextGuest({ orderType }: Pick<Cart, 'orderType'> = getCart()): Pick<Cart, 'orderType'> {
  const { keepsType, orderTypes } = getTillKind();
  return { orderType: keepsType ? orderType : orderTypes[0]! };
}

/** A cart begins as a café's that serves at tables, before anybody knows where the till stands and what it offers. */
export function useOwnOrderType(): void {
  const { orderTypes } = useTillKind();
  const offered = useOfferedOrderTypes();
  const first = offered[0] ?? orderTypes[0]!;
  const isForeign = useCart((cart) => {
    if (cart.orderId !== null || cart.orderType === first) return false;
    // Who has begun an order ends it as it was meant.
    const isUnused = cart.order.length === 0 && !cart.table && !cart.platform;
    return !orderTypes.includes(cart.orderType) || (isUnused && !offered.includes(cart.orderType));
  });
  useEffect(() => {
    if (isForeign) changeOrder((cart) => ({ ...cart, orderType: first }));
  }, [isForeign, first]);
}
