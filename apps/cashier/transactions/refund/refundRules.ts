import type { RecentOrder } from '../../api/transactions/recentOrders';

/** Only what was sold and paid, as long as some of the money is still here. */
export const recentOrderCanRefund = ({ status, kind, fully_refunded, payments }: RecentOrder): boolean =>
  status === 'closed' &&
  kind === undefined &&
  !fully_refunded &&
  payments.some(({ amount, refunded }) => amount > refunded);
