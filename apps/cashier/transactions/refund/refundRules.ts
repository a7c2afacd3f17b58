import { refundableOf } from '@meradin/domain/refund/refundPreview';
import type { RecentOrder } from '../../api/transactions/recentOrders';

/**
 * Only what was sold, as long as some of the money is still here or owed, goods that a discount has paid for can come back, or a
 * session that was paid ahead is gone.
 */
export const recentOrderCanRefund = (order: RecentOrder): boolean =>
  order.status === 'closed' &&
  order.kind === undefined &&
  ((!order.fully_refunded && (holdsMoney(order) || hasGivenAway(order))) ||
    order.lines.some(({ uses_session, cancelled }) => uses_session && !cancelled));

const holdsMoney = (order: RecentOrder): boolean => refundableOf(order) > 0;

const hasGivenAway = ({ discount_total, lines }: RecentOrder): boolean =>
  discount_total > 0 && lines.some(({ line_subtotal, cancelled }) => line_subtotal > 0 && !cancelled);

/** Work, time, memberships and packages have no shelf to go back to. */
export const lineReturnsStock = ({ staff_slot }: RecentOrder['lines'][number]): boolean =>
  staff_slot === undefined || staff_slot === 'goods';
