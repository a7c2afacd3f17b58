import type { Outlet } from '@meradin/wire/outlets';
import { useBoolPref } from '../api/settingsPrefs';
import type { OrderType } from '../order/orderType';
import type { Cart } from './cart';

const CAFE_TYPES = ['dinein', 'takeaway', 'delivery'] as const satisfies readonly OrderType[];

/** What this till offers, and the cart's own type even after that was switched off. */
export function useShownOrderTypes(current: OrderType): readonly OrderType[] {
  const offered: Partial<Record<OrderType, boolean>> = {
    dinein: useBoolPref('orderType.dinein', true)[0],
    takeaway: useBoolPref('orderType.takeaway', true)[0],
    delivery: useBoolPref('orderType.delivery', true)[0],
  };
  return CAFE_TYPES.filter((type) => offered[type] || type === current);
}

/** Where the outlet wants to know the table first, nothing is sold to a guest who sits nowhere. */
export const needsTable = (
  outlet: Pick<Outlet, 'vertical' | 'table_first'> | undefined,
  cart: Pick<Cart, 'orderType' | 'table' | 'orderId'>,
): boolean =>
  outlet?.vertical === 'fnb' &&
  outlet.table_first === true &&
  cart.orderType === 'dinein' &&
  !cart.table &&
  !cart.orderId;

export type TypeSwitch = 'none' | 'releaseBill' | 'askDropTable' | 'switch';

export function typeSwitch(
  cart: Pick<Cart, 'orderType' | 'orderId' | 'table' | 'order'>,
  to: OrderType,
): TypeSwitch {
  if (cart.orderType === to) return 'none';
  if (cart.orderId) return 'releaseBill';
  const losesTable = cart.orderType === 'dinein' && cart.table !== null;
  return losesTable && cart.order.length > 0 ? 'askDropTable' : 'switch';
}
