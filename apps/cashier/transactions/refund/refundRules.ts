import type { RecentOrder } from '../../api/transactions/recentOrders';

/** Only what was sold, as long as some of the money is still here, or a session that was paid ahead is gone. */
export const recentOrderCanRefund = ({
  status,
  kind,
  fully_refunded,
  payments,
  lines,
}: RecentOrder): boolean =>
  status === 'closed' &&
  kind === undefined &&
  ((!fully_refunded && payments.some(({ amount, refunded }) => amount > refunded)) ||
    lines.some(({ uses_session, cancelled }) => uses_session && !cancelled));
