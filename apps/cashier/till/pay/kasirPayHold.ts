import type { Cart } from '../../cart/cart';
import { lineCancelHoldsPayOf } from '../cancel/cancelHold';

/** Why the order can't be paid at this moment, as a key of the texts; null when nothing is in the way. */
export const kasirPayHold = async ({ orderId }: Pick<Cart, 'orderId'>): Promise<string | null> =>
  orderId && (await lineCancelHoldsPayOf(orderId)) ? 'gate.lineCancelPending' : null;
