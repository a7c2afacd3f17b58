import { addAmounts } from '@meradin/domain/money/amounts';
import {
  prepaidWorth,
  rentalMinimumLines,
  secondsForMinimum,
} from '@meradin/domain/rental/bill/minimumLines';
import { changeOrder, LINES_CHANGED } from '../bills/announce.ts';
import { standingLines } from '../bills/lines.ts';
import { isOpen } from '../bills/openOrder.ts';
import { type OrderItemRow, orderItems, orders } from '../bills/rows.ts';
import { priceBill, workOut } from '../bills/workedOut.ts';
import type { Telling } from '../core/call.ts';
import { addTimeLines, isBilled, priceAt } from './billTime.ts';
import { isMinimum, paidApart } from './party.ts';
import { rentalSessions } from './rows.ts';
import { recordOf } from './session.ts';

const isFood = (line: OrderItemRow) => (line.line_kind ?? 'item') === 'item' && !line.rental_fine;

/**
 * Brings a bill to the minimum that its units ask for. It depends on what guests eat and drink, those who have paid
 * apart too, so it is worked out anew whenever that changes.
 */
export function billMinimum(call: Telling, orderId: string): void {
  const { db, now } = call;
  const order = db.get(orders, orderId);
  const played = db.list(rentalSessions, { order_id: orderId, status: 'stopped' }).filter(isBilled);
  if (!isOpen(order) || !played.some((session) => recordOf(db, session).terms.minSpend)) return;
  const standing = standingLines(db, orderId);
  const before = standing.filter(isMinimum);
  const paid = paidApart(db, orderId);
  const all = [...standing, ...paid];
  const { totals: food } = workOut(priceBill(db, order, all.filter(isFood)), {
    discount_total: 0,
    tip_amount: 0,
  });
  const sumOf = (lines: readonly OrderItemRow[], id: string) => {
    const own = lines.filter((line) => line.rental_session_id === id);
    return {
      net: addAmounts(own.map((line) => line.line_total)),
      tax: addAmounts(own.map((line) => line.tax_amount_fixed ?? 0)),
    };
  };
  // A discount is theirs: what it takes off isn't asked for again.
  const time = all.filter((line) => !isMinimum(line) && !isFood(line) && line.line_kind !== 'time_adjust');
  const wanted = rentalMinimumLines(
    played.map((session) => {
      const { terms, snapshot } = recordOf(db, session);
      const { net: timeNet, tax: timeTax } = sumOf(time, session.id);
      const price = priceAt(db, session, session.stopped_at ?? session.started_at);
      return {
        id: session.id,
        minSpend: terms.minSpend,
        activeSeconds: secondsForMinimum(price),
        timeNet,
        timeTax,
        prepaidNet: prepaidWorth(price),
        pajakHiburanBp: snapshot.pajakHiburanBp,
        paid: sumOf(paid.filter(isMinimum), session.id),
      };
    }),
    { net: food.subtotal, tax: food.taxTotal },
  );
  const said = (id: string | undefined, net: number) => `${id} ${net}`;
  const isSame =
    before.map((line) => said(line.rental_session_id, line.line_total)).join() ===
    wanted.map((line) => said(line.sessionId, line.net)).join();
  if (isSame) return;

  for (const { id, rental_session_id } of before) {
    db.update(orderItems, id, { kitchen_state: 'cancelled', cancelled_at: now, rental_stop_reverted: true });
    const session = db.get(rentalSessions, rental_session_id!);
    const time_line_ids = session.time_line_ids?.filter((line) => line !== id);
    db.update(rentalSessions, session.id, { time_line_ids });
  }
  for (const { sessionId, bp, net, tax } of wanted) {
    const session = db.get(rentalSessions, sessionId);
    const line = { kind: 'open' as const, bp, subtotal: net, tax, inclusive: false };
    const added = addTimeLines(call, session, [line], {
      orderId,
      eventId: `minimum:${now}`,
      name: 'Minimum belanja',
      rental_detail: { minimum: true },
    });
    db.update(rentalSessions, sessionId, { time_line_ids: [...(session.time_line_ids ?? []), ...added] });
  }
  changeOrder(call, order, LINES_CHANGED);
}
