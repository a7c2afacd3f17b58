import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Cart } from './cart';

export type PayMode = 'pay_first' | 'order_first';

export const outletPayMode = (outlet: Pick<Outlet, 'pay_mode'> | undefined): PayMode =>
  outlet?.pay_mode === 'pay_first' ? 'pay_first' : 'order_first';

/** Whether the guest pays before the kitchen hears of the order. What a platform brings was paid there. */
export const payFirstCart = (
  payMode: PayMode,
  { orderId, platform }: Pick<Cart, 'orderId' | 'platform'>,
): boolean => payMode === 'pay_first' && orderId === null && platform === null;
