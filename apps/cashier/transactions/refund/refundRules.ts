import type { RecentOrder } from '../../api/recentOrders';

/** Only what was sold and paid, as long as some of the money is still here. */
export const recentOrderCanRefund = ({ status, kind, fully_refunded, payments }: RecentOrder): boolean =>
  status === 'closed' &&
  kind === undefined &&
  !fully_refunded &&
  payments.some(({ amount, refunded }) => amount > refunded);

/** An open bill can be taken back; with money in it, that money has to go back first. */
export function recentOrderVoidState({ status, payments }: RecentOrder): 'void' | 'blocked_paid' | 'none' {
  if (status !== 'open' && status !== 'partial_paid') return 'none';
  const holdsMoney = status === 'partial_paid' || payments.some(({ amount, refunded }) => amount > refunded);
  return holdsMoney ? 'blocked_paid' : 'void';
}
