import { useEffect } from 'react';
import { getTillKind, useTillKind } from '../order/tillKind';
import type { Cart } from './cart';
import { getCart, useCart } from './cartStore';
import { changeOrder } from './changeOrder';
import { servesTables, useOfferedOrderTypes } from './orderTypes';

/** How the next order begins after this one. Nobody shall get the wholesale prices of who came before. */
export function nextGuest(
  { orderType, nextType = orderType }: Pick<Cart, 'orderType' | 'nextType'> = getCart(),
): Pick<Cart, 'orderType'> {
  const { keepsType, orderTypes } = getTillKind();
  return { orderType: keepsType ? nextType : orderTypes[0]! };
}

/** Who has begun an order ends it as it was meant. */
const isUnused = ({ orderId, order, table, platform }: Cart): boolean =>
  orderId === null && order.length === 0 && !table && !platform;

/**
 * A new shift begins with guests at the tables: after one that ended with a takeaway, the first of them would be noted
 * without theirs.
 */
export function beginAtTables(): void {
  if (!getTillKind().keepsType || !servesTables()) return;
  changeOrder((cart) => (isUnused(cart) ? { ...cart, orderType: 'dinein' } : cart));
}

/** A cart begins as a café's that serves at tables, before anybody knows where the till stands and what it offers. */
export function useOwnOrderType(): void {
  const { orderTypes } = useTillKind();
  const offered = useOfferedOrderTypes();
  const first = offered[0] ?? orderTypes[0]!;
  const isForeign = useCart((cart) => {
    if (cart.orderId !== null || cart.orderType === first) return false;
    return !orderTypes.includes(cart.orderType) || (isUnused(cart) && !offered.includes(cart.orderType));
  });
  useEffect(() => {
    if (isForeign) changeOrder((cart) => ({ ...cart, orderType: first }));
  }, [isForeign, first]);
}
