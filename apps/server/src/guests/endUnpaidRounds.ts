import { changeOrder, LINES_CHANGED } from '../bills/announce.ts';
import { isStanding } from '../bills/lines.ts';
import { paidFor } from '../bills/money.ts';
import { isOpen } from '../bills/openOrder.ts';
import { cancelLine } from '../bills/orderItems.ts';
import { type OrderRow, orderItems, payments } from '../bills/rows.ts';
import { NOT_PAID } from '../bills/unpaidLines.ts';
import type { TimedCall } from '../core/timer.ts';
import { liveCharge } from '../payment/qrisCharges.ts';
import { billOfRound, guestRounds, linesOfRound } from './roundRows.ts';

/** Whoever has ordered by phone and seen the queue at the till has left by then. */
const WAITS_MS = 3_600_000;
const DAY_MS = 86_400_000;

/** Where guests pay first, an order that nobody has paid doesn't take its table for ever. */
export const endUnpaidRounds = {
  name: 'end orders of guests that nobody has paid',
  run(call: TimedCall): void {
    const { db, now } = call;
    const ago = (ms: number) => new Date(Date.parse(now) - ms).toISOString();
    const waiting = db.where(
      guestRounds,
      'due_at IS NULL AND created_at >= :since AND created_at < :until ORDER BY created_at',
      { since: ago(7 * DAY_MS), until: ago(WAITS_MS) },
    );
    for (const round of waiting) {
      const order = billOfRound(db, round);
      const unpaid = linesOfRound(db, round).filter(
        (line) => line.kitchen_state === 'held' && line.order_id === order.id,
      );
      if (unpaid.length === 0 || !isOpen(order)) {
        db.update(guestRounds, round.id, { due_at: now });
        continue;
      }
      // Whoever has paid a part of it, or is about to, hasn't left.
      if (paidFor(db, order) > 0 || liveCharge(db, order.id, now)) continue;
      for (const line of unpaid) {
        cancelLine(call, line, NOT_PAID);
      }
      changeOrder(call, order, { ...LINES_CHANGED, ...endOf(call, order) });
    }
  },
};

/** Nothing is left on it. */
function endOf({ db, now }: TimedCall, { id }: OrderRow): Partial<OrderRow> {
  const isEmpty = !db.list(orderItems, { order_id: id }).some(isStanding);
  const isOver = isEmpty && !db.first(payments, { order_id: id });
  return isOver ? { status: 'voided', closed_at: now } : {};
}
