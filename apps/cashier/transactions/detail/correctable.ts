import { isCorrectableMethod } from '@meradin/domain/shift/correctableMethods';
import type { RecentOrder, RecentOrderPayment } from '../../api/transactions/recentOrders';
import type { PaymentMethodGroup } from '../../payment/methodGroups';

/**
 * "locked": its money has been counted, so its method is settled. "noShift": this till can't tell. "byCode": whoever
 * sent the money has said how.
 */
export type Correctable = 'yes' | 'locked' | 'noShift' | 'byCode' | 'no';

/** Whether a payment may still be booked as another; the server has the last word. */
export function correctableOf(
  order: RecentOrder,
  { method, refunded, processed_at, late_shift_at = processed_at }: RecentOrderPayment,
  shiftOpenedAt: string | undefined,
): Correctable {
  // What was paid ahead is in the drawer already.
  if (!PAID.includes(order.status) || refunded > 0) return 'no';
  if (method === 'qris_dynamic') return 'byCode';
  if (!isCorrectableMethod(method)) return 'no';
  // A till that works on no shift doesn't know whose money has been counted.
  if (shiftOpenedAt === undefined) return 'noShift';
  return late_shift_at >= shiftOpenedAt ? 'yes' : 'locked';
}

/** What it was for is still owed or to come: its amount can be put right, also after it was counted. */
export const canTakeBack = (
  { status, kind }: RecentOrder,
  { method, refunded }: RecentOrderPayment,
): boolean =>
  (status === 'partial_paid' || (status === 'closed' && kind === 'rental_dp')) &&
  refunded === 0 &&
  isCorrectableMethod(method);

const PAID: readonly RecentOrder['status'][] = ['closed', 'partial_paid'];

export interface CorrectionTarget {
  method: string;
  /** One of the outlet's own, which runs on `method`. */
  custom?: { id: string; name: string };
}

/** What the payment may have been instead. */
export const correctionTargets = (
  groups: readonly PaymentMethodGroup[],
  payment: RecentOrderPayment,
): CorrectionTarget[] =>
  groups
    .flatMap(({ methods, custom }) => methods.map((method): CorrectionTarget => ({ method, custom })))
    .filter(
      ({ method, custom }) =>
        isCorrectableMethod(method) &&
        (method !== payment.method || custom?.name !== payment.custom_method_name),
    );
