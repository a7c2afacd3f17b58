import { useEffect } from 'react';
import { getTillKind, useTillKind } from '../order/tillKind';
import type { Cart } from './cart';
import { getCart, useCart } from './cartStore';
import { changeOrder } from './changeOrder';

/** How the next order begins after this one. Nobody shall get the wholesale prices of who came before. */
export function nextGuest({ orderType }: Pick<Cart, 'orderType'> = getCart()): Pick<Cart, 'orderType'> {
  const { keepsType, orderTypes } = getTillKind();
  return { orderType: keepsType ? orderType : orderTypes[0]! };
}

/** A cart begins as a café's, before anybody knows where the till stands. */
export function useOwnOrderType(): void {
  const { orderTypes } = useTillKind();
  const isForeign = useCart(({ orderType, orderId }) => orderId === null && !orderTypes.includes(orderType));
  useEffect(() => {
    if (isForeign) changeOrder((cart) => ({ ...cart, orderType: orderTypes[0]! }));
  }, [isForeign, orderTypes]);
}
