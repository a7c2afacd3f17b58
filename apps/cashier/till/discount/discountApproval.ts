import type { BillTerms } from '@meradin/wire/bills/bills';
import type { DiscountApproval as KeptApproval } from '@meradin/wire/promo/discountApprovals';
import { getPairing } from '../../api/device/pairing';
import { currentStatus } from '../../api/online/onlineStatus';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { keepDiscountApproval } from '../../api/promo/discountApprovals';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Cart, DiscountApproval } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { hasAhead } from '../../cart/visitParts';
import { decidedStatus } from '../../session/approval/askServer';
import type { PinResult } from '../../session/approval/useManagerPinExchange';
import { tellQuietly } from '../../submit/reductions';
import { manualDiscountOf } from './cartManualDiscount';

/**
 * A PIN counts for minutes, while guests may sit for hours: the server keeps what was agreed to until they have paid.
 * Without a connection the till keeps it by itself.
 */
export async function approveManualDiscount(cart: Cart, by: PinResult): Promise<void> {
  const figure = manualDiscountOf(cart);
  const kept = by.token ? await keep(cart, figure, by.token) : null;
  holdApproval(cart, { ...figure, approverId: by.userId, ...(kept && { id: kept.discount_approval_id }) });
}

async function keep(cart: Cart, figure: { amount: number; base: number }, override_token: string) {
  try {
    return await keepDiscountApproval({
      client_event_id: newClientEventId(),
      outlet_id: getPairing()?.outletId ?? '',
      order_id: serverBillId(cart),
      override_token,
      ...figure,
    });
  } catch (error) {
    // Nobody has decided anything.
    if (decidedStatus(error) === null) return null;
    throw error;
  }
}

/** What an owner agreed to from afar, with the sum that they heard. */
export const approveByOwner = (cart: Cart, by: KeptApproval): void =>
  holdApproval(cart, {
    id: by.discount_approval_id,
    approverId: by.approver_user_id,
    isSum: true,
    amount: by.amount,
    base: by.base,
  });

/** With the order, so that it outlives other guests and a restart. */
export function holdApproval({ epoch }: Pick<Cart, 'epoch'>, approval: DiscountApproval): void {
  if (getCart().epoch !== epoch) return;
  changeCart((cart) => ({ ...cart, approval }));
  tellQuietly(getCart());
}

/** Who agreed to this discount: the same, or a smaller share of the order. What is bought and ordered in one go has a sum. */
function approvalFor(cart: Cart): DiscountApproval | null {
  const { approval } = getCart().epoch === cart.epoch ? getCart() : cart;
  // The server wants to see the PIN itself, as soon as it can.
  if (!approval || (!approval.id && currentStatus() === 'online')) return null;
  const { amount, base } = manualDiscountOf(cart);
  // A percentage is rounded down anew each time.
  const slack = cart.discount?.rule ? 1 : 0;
  const isSum = approval.isSum || hasAhead(cart);
  if (isSum && amount - slack > approval.amount) return null;
  return (amount - slack) * approval.base <= approval.amount * base ? approval : null;
}

export const manualDiscountApproved = (cart: Cart): boolean => approvalFor(cart) !== null;

/** What the sale says about it. */
export function discountApprovalTerms(
  cart: Cart,
): Pick<BillTerms, 'discount_approved_by_user_id' | 'discount_approval'> {
  const approval = approvalFor(cart);
  if (!approval || manualDiscountOf(cart).amount === 0) return {};
  return {
    discount_approved_by_user_id: approval.approverId,
    discount_approval: approval.id ? { discount_approval_id: approval.id } : { offline: true },
  };
}
