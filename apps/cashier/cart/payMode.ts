import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Cart } from './cart';

export type PayMode = 'pay_first' | 'order_first';

/** As the outlet has chosen, or as its type of business usually does it. */
export const outletPayMode = (
  outlet: Pick<Outlet, 'pay_mode' | 'pay_mode_suggested'> | undefined,
): PayMode =>
  (outlet?.pay_mode || outlet?.pay_mode_suggested) === 'pay_first' ? 'pay_first' : 'order_first';

/** Whether the guest pays before the kitchen hears of the order. What a platform brings was paid there. */
export const payFirstCart = (
  payMode: PayMode,
  { orderId, platform }: Pick<Cart, 'orderId' | 'platform'>,
): boolean => payMode === 'pay_first' && orderId === null && platform === null;
