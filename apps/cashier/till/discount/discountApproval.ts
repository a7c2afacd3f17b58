import type { BillTerms } from '@meradin/wire/bills/bills';
import type { Cart } from '../../cart/cart';
import type { PinResult } from '../../session/approval/useManagerPinExchange';
import { manualDiscountOf } from './cartManualDiscount';

/** The server takes a manager's approval for five minutes. */
const COUNTS_FOR_MS = 4.5 * 60_000;

interface Approval {
  epoch: number;
  amount: number;
  base: number;
  by: PinResult;
  at: number;
}

/** Nothing of it outlives the program, or the cart that it was given for. */
let held: Approval | null = null;

export function approveManualDiscount(cart: Cart, by: PinResult): void {
  held = { epoch: cart.epoch, ...manualDiscountOf(cart), by, at: Date.now() };
}

/** Who agreed to this discount: the same, or a smaller share of the order. */
function approvalFor(cart: Cart): Approval | null {
  if (held?.epoch !== cart.epoch || Date.now() - held.at > COUNTS_FOR_MS) return null;
  const { amount, base } = manualDiscountOf(cart);
  // A percentage is rounded down anew each time.
  const slack = cart.discount?.rule ? 1 : 0;
  return (amount - slack) * held.base <= held.amount * base ? held : null;
}

export const manualDiscountApproved = (cart: Cart): boolean => approvalFor(cart) !== null;

/** What the sale says about it. */
export function discountApprovalTerms(
  cart: Cart,
): Pick<BillTerms, 'discount_approved_by_user_id' | 'discount_approval'> {
  const approval = approvalFor(cart);
  if (!approval || manualDiscountOf(cart).amount === 0) return {};
  const { userId, token, offlineAuthored } = approval.by;
  return {
    discount_approved_by_user_id: userId,
    discount_approval: token ? { override_token: token } : { offline: offlineAuthored },
  };
}
