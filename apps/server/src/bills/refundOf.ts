import { addAmounts } from '@meradin/domain';
import type { RefundOrder } from '@meradin/wire/orderReversals';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store.ts';
import { isStanding } from './lines.ts';
import { refundedLines } from './refundLines.ts';
import { type OrderRow, orderItems, type RefundRow, refunds } from './rows.ts';

/** What a refund gives back, line by line where it names lines. */
export function refundOf(db: Db, order: OrderRow, body: RefundOrder): Pick<RefundRow, 'amount' | 'lines'> {
  const earlier = db.list(refunds, { order_id: order.id });
  const left = order.grand_total - addAmounts(earlier.map(({ amount }) => amount));
  const lines = body.lines
    ? refundedLines(
        order,
        db.list(orderItems, { order_id: order.id }).filter(isStanding),
        body.lines,
        earlier.flatMap((refund) => refund.lines),
      )
    : [];
  const amount = body.lines ? addAmounts(lines.map(({ amount_minor }) => amount_minor)) : (body.amount ?? 0);
  if (left <= 0 || amount <= 0) refuse(422, 'refund_nothing_to_return');
  if (amount > left || amount !== (body.expected_amount_minor ?? amount)) {
    refuse(422, 'refund_amount_changed', { amount_minor: Math.min(amount, left) });
  }
  return { amount, lines };
}
