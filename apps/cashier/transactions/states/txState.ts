import type { RecentOrder } from '../../api/transactions/recentOrders';
import { givenBackFrom } from './txTenders';

/** An order as people see it: "partial" is an open bill of which a part is paid, "debt" one that somebody still owes. */
export type TxState = 'void' | 'refund' | 'refundPartial' | 'debt' | 'paid' | 'partial' | 'open';
export type RefundState = 'none' | 'partial' | 'full';
export type TxTone = 'steel' | 'gold' | 'rose' | 'green';

export interface TxTag {
  labelKey: string;
  tone: TxTone;
}

const sumOf = (order: RecentOrder, field: 'amount' | 'refunded'): number =>
  order.payments.reduce((sum, payment) => sum + payment[field], 0);

/** What customers have ordered or left, and not fetched: money that is taken back was no sale yet. */
const isOfGoodsHere = ({ status, dropoff, preorder }: RecentOrder): boolean =>
  (status === 'open' || status === 'partial_paid') && Boolean(dropoff ?? preorder);

export const orderHasRefund = (order: RecentOrder): boolean =>
  !isOfGoodsHere(order) && (givenBackFrom(order) > 0 || order.refund_count > 0);

export function refundStateOf(order: RecentOrder): RefundState {
  if (!orderHasRefund(order)) return 'none';
  const paid = sumOf(order, 'amount');
  const isFull = order.fully_refunded ?? (paid > 0 && sumOf(order, 'refunded') >= paid);
  return isFull ? 'full' : 'partial';
}

/** On account, or since goods have left without all of their money. */
export const stillOwed = ({
  open_debt_amount,
  left_unpaid_minor = 0,
}: Pick<RecentOrder, 'open_debt_amount' | 'left_unpaid_minor'>): number =>
  open_debt_amount + left_unpaid_minor;

/** What is ordered or left here may be paid in full long before it is fetched. */
export const isPaidAhead = (order: RecentOrder): boolean =>
  txStateOf(order) === 'partial' && sumOf(order, 'amount') - sumOf(order, 'refunded') >= order.grand_total;

export function txStateOf(order: RecentOrder): TxState {
  if (order.status === 'voided') return 'void';
  const refund = refundStateOf(order);
  if (refund !== 'none') return refund === 'full' ? 'refund' : 'refundPartial';
  if (order.status === 'closed') return stillOwed(order) > 0 ? 'debt' : 'paid';
  return order.payments.some(({ amount, refunded }) => amount > refunded) ? 'partial' : 'open';
}

const PAID: TxTag = { labelKey: 'phone.transaksi.status.paid', tone: 'green' };
const RETURNED: TxTag = { labelKey: 'tx.returns.unrecorded', tone: 'gold' };

const TAGS: Record<Exclude<TxState, 'paid'>, TxTag> = {
  open: { labelKey: 'phone.transaksi.status.open', tone: 'steel' },
  void: { labelKey: 'phone.transaksi.status.void', tone: 'steel' },
  debt: { labelKey: 'txdetail.debtTitle', tone: 'steel' },
  partial: { labelKey: 'phone.transaksi.status.partial', tone: 'gold' },
  refundPartial: { labelKey: 'phone.transaksi.status.refundPartial', tone: 'gold' },
  refund: { labelKey: 'phone.transaksi.status.refund', tone: 'rose' },
};

/** Most orders are paid: a list marks only the others. */
export const txRowTag = (state: TxState): TxTag | undefined => (state === 'paid' ? undefined : TAGS[state]);
export const txHeadTag = (order: RecentOrder): TxTag =>
  isReturnedByGateway(order)
    ? RETURNED
    : ((isPaidAhead(order) ? undefined : txRowTag(txStateOf(order))) ?? PAID);

/** The gateway has given a guest money back that no refund has booked. */
export const isReturnedByGateway = ({ payments, fully_refunded }: RecentOrder): boolean =>
  !fully_refunded && payments.some(({ returned_minor = 0 }) => returned_minor > 0);
