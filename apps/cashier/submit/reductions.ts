import type { Reductions } from '@meradin/wire/bills/reductions';
import { isOnlyShownTogether } from '../api/bills/payTogether';
import { findActiveTab } from '../api/bills/tabsCache';
import { saveTabReductions } from '../api/bills/tabsChanges';
import type { ShownReductions } from '../api/bills/writes';
import type { Cart } from '../cart/cart';
import { reductionsOfTab } from './cartOfTab';

type Reduced = Pick<Cart, 'discount' | 'promotions' | 'approval' | 'tip'>;

/** What was taken off a whole cart, and its tip, as its bill is told them. */
export function reductionsOf({ discount, promotions, approval, tip }: Reduced): {
  reductions: Reductions;
  shown: ShownReductions;
} {
  return {
    reductions: {
      ...(discount && {
        discount: {
          amount: discount.amount,
          reason: discount.reason,
          ...(discount.presetId && { preset_id: discount.presetId }),
          ...(discount.rule && { rule: discount.rule }),
        },
      }),
      promotions: promotions.map(({ id, couponCode }) => ({
        promotion_id: id,
        ...(couponCode && { coupon_code: couponCode }),
      })),
      ...(approval?.id && { discount_approval_id: approval.id }),
      tip_amount: tip,
    },
    shown: {
      declared_promotions: promotions.map(({ id, definition, couponCode, hasCoupon, isHeld }) => ({
        promotion_id: id,
        definition,
        ...((couponCode || hasCoupon) && { coupon: true }),
        ...(!isHeld && { may_change: true }),
      })),
      ...(approval && {
        discount_approval: {
          discount_approval_id: approval.id,
          approver_user_id: approval.approverId,
          amount: approval.amount,
          base: approval.base,
          is_sum: approval.isSum,
        },
      }),
    },
  };
}

/**
 * Lets every till know what the guests of an open bill were promised, or that it was taken away. Rejects when the
 * server refuses: then the bill stays as it was.
 */
export async function tellReductions(cart: Reduced & Pick<Cart, 'orderId'>): Promise<void> {
  const { orderId } = cart;
  if (!orderId) return;
  const bill = findActiveTab(orderId);
  if (bill && meaningOf(reductionsOfTab(bill)) === meaningOf(cart)) return;
  const { reductions, shown } = reductionsOf(cart);
  await saveTabReductions(orderId, reductions, shown);
}

/** For what follows from something else. */
export function tellQuietly(cart: Parameters<typeof tellReductions>[0]): void {
  const isReduced = cart.discount !== null || cart.promotions.length > 0;
  // What others have off would go onto this bill, too, and count twice: then the payment tells all of it.
  if (isReduced && isOnlyShownTogether(cart.orderId)) return;
  tellReductions(cart).catch((error) => console.warn('bill: its reductions were refused', error));
}

/** The amount of a percentage follows the bill by itself. */
const meaningOf = ({ discount, promotions, approval, tip }: Reduced): string =>
  JSON.stringify([
    discount && [discount.reason, discount.presetId, discount.rule?.value ?? discount.amount],
    promotions.map(({ id }) => id),
    approval && [approval.id, approval.approverId, approval.amount],
    tip,
  ]);
