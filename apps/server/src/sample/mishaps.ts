/*
 * Works refunds, a void, cancelled lines, a cash shortage and a late order into sales that already
 * exist. Most steps look up the last suitable cash payment before a given moment and change or add
 * to its order. Money given back is a negative payment pointing to the original, which also keeps
 * the same payment from being picked again. Past sales, closed shifts and a manager must therefore
 * be in place before this runs.
 */
import { randomUUID } from 'node:crypto';
import { orderItems, orders, type PaymentRow, payments, refunds } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { shifts } from '../shift/shiftRows.ts';
import { DAY_MS, HOUR_MS, midnightOf } from './pastDays.ts';
import { shiftAt, sumUp } from './pastShifts.ts';
import type { SampleShop } from './sampleShop.ts';

/** What goes wrong in every café: reports of losses, of taxes and of who did what have something to tell. */
export function addMishaps({ db, now }: SampleShop): void {
  const manager = db.first(users, { role: 'manager' })!;
  // Hours may be fractions: 13.4 is 13:24 and 17.9 is 17:54.
  const at = (daysAgo: number, hour: number) =>
    new Date(midnightOf(now) - daysAgo * DAY_MS + hour * HOUR_MS).toISOString();

  // The first time picks the sale, the second is when the money goes back. The next refund happens
  // a day after its cutoff, so it is booked on the shift of that later day.
  refund(at(5, 13), at(5, 13.4), 'Salah pesan');
  refund(at(4, 19), at(3, 10), 'Rasanya tidak enak');
  voidSale(at(2, 17.9), at(2, 18.2), 'Tamu tidak jadi');
  cancelLine(at(6, 12), 'preparing', 'Tamu pulang duluan');
  cancelLine(at(3, 15), 'served', 'Pesanan salah meja');
  cancelLine(at(1, 9), 'pending', 'Salah ketik');
  comeLate();
  // Stands after the refunds and the void, which call `sumUp` on their shifts, because it starts
  // from the expected cash.
  countShort(50_000);

  // Gives back one unit of the first line, with its tax. For a line of 2 at 56,000 that is 28,000
  // in goods and 2,800 in tax, 30,800 together.
  function refund(before: string, when: string, reason: string) {
    const paid = cashBefore(db, before);
    const sale = db.get(orders, paid.order_id);
    const line = db.first(orderItems, { order_id: sale.id })!;
    const tax = Math.round(line.line_subtotal / line.quantity / 10);
    const goods = Math.round(line.line_subtotal / line.quantity);
    // The shift at the time of the refund, not that of the sale: the cash leaves the drawer then.
    const shift_id = shiftAt(db, when);
    const by = { actor_user_id: sale.opened_by_user_id, approved_by_user_id: manager.id };
    db.insert(refunds, {
      ...by,
      order_id: sale.id,
      shift_id,
      reason,
      amount: goods + tax,
      created_at: when,
      received_at: when,
      taxes_by_code: { PB1: tax },
      lines: [
        {
          order_item_id: line.id,
          quantity: '1',
          amount_minor: goods,
          tax_refunded_minor: tax,
          service_refunded_minor: 0,
        },
      ],
    });
    giveBack(paid, { amount: goods + tax, shift_id, when });
    note('refund', sale, when, reason);
  }

  // Returns the full payment on the shift that took it, unlike a refund. Once voided, the order no
  // longer matches `cashBefore`.
  function voidSale(before: string, when: string, reason: string) {
    const paid = cashBefore(db, before);
    const sale = db.update(orders, paid.order_id, { status: 'voided', updated_at: when });
    giveBack(paid, { amount: paid.amount, shift_id: paid.shift_id, when });
    note('void', sale, when, reason);
  }

  function giveBack(
    { id, order_id, method, user_id }: PaymentRow,
    back: { amount: number; shift_id: string | null; when: string },
  ) {
    const { amount, shift_id, when } = back;
    const about = { order_id, method, user_id, deposit: false, returns_payment_id: id };
    db.insert(payments, { ...about, amount: -amount, shift_id, processed_at: when });
    // The shift's figures have to take in the payment just added.
    if (shift_id) sumUp(db, shift_id);
  }

  function note(
    event_type: 'void' | 'refund',
    sale: { id: string; opened_by_user_id: string },
    when: string,
    reason: string,
  ) {
    recordAudit(db, {
      event_type,
      order_id: sale.id,
      payload_summary: reason,
      occurred_at: when,
      received_at: when,
      actor_user_id: sale.opened_by_user_id,
      approver_user_id: manager.id,
    });
  }

  // Adds a cancelled copy of the sale's first line and leaves the original as it is, so the paid
  // order stays whole.
  function cancelLine(
    before: string,
    cancelled_from: 'pending' | 'preparing' | 'served',
    cancel_reason: string,
  ) {
    const { order_id } = cashBefore(db, before);
    const sale = db.get(orders, order_id);
    // The id and the stock link belong to the original line and must not be carried into the copy.
    const { id: _id, stock_line_id: _stock, ...line } = db.first(orderItems, { order_id })!;
    const cancelled_at = sale.closed_at!;
    const by = { cancelled_by_user_id: sale.opened_by_user_id };
    const hasBegun = cancelled_from !== 'pending';
    const { id, name } = db.insert(orderItems, {
      ...line,
      ...by,
      id: randomUUID(),
      quantity: 1,
      kitchen_state: 'cancelled' as const,
      cancelled_from,
      cancelled_at,
      cancel_reason,
      cancel_approved_by_user_id: hasBegun ? manager.id : null,
    });
    // A line cancelled while still pending needs no approval and leaves no audit entry.
    if (!hasBegun) return;
    recordAudit(db, {
      event_type: 'line_cancelled',
      order_id,
      payload_summary: cancel_reason,
      occurred_at: cancelled_at,
      received_at: cancelled_at,
      details: { order_item_id: id, name },
      actor_user_id: sale.opened_by_user_id,
      approver_user_id: manager.id,
    });
  }

  /** Nobody knows yet where it went: the owner sees it first thing. */
  function countShort(missing: number) {
    // The shift closed last. With 800,000 expected, 750,000 would be counted.
    const last = db.list(shifts, {}, { order: '-closed_at', limit: 1 })[0]!;
    db.update(shifts, last.id, { counted_cash: (last.expected_cash ?? 0) - missing });
  }

  /** A till that had no connection on the last evening of a month. */
  function comeLate() {
    // Noon rather than midnight, because `getUTCDate` reads the UTC day: midnight at UTC+7 is
    // still 17:00 on the day before.
    const today = new Date(midnightOf(now) + 12 * HOUR_MS);
    // On the 15th this goes back 14 days.
    const firstOfMonth = midnightOf(now) - (today.getUTCDate() - 1) * DAY_MS;
    const received = firstOfMonth + DAY_MS + 10 * HOUR_MS;
    // The order arrives at 10:00 on the 2nd; earlier in the month that is still to come, so
    // nothing is changed.
    if (received > now.getTime()) return;
    const { order_id } = cashBefore(db, new Date(firstOfMonth).toISOString());
    db.update(orders, order_id, { received_at: new Date(received).toISOString() });
  }
}

/** The last cash that came in before then, and still lies there. */
function cashBefore(db: Db, before: string): PaymentRow {
  // ISO strings sort in time order, so plain comparison finds what came before. Returned payments
  // and orders that are not closed are passed over.
  const [paid] = db.select<{ id: string }>(
    `SELECT p.id FROM payments p JOIN orders o ON o.id = p.order_id
    WHERE p.method = 'cash' AND p.amount > 0 AND p.processed_at < :before AND o.status = 'closed' AND o.kind IS NULL
      AND NOT EXISTS (SELECT 1 FROM payments back WHERE back.returns_payment_id = p.id)
    ORDER BY p.processed_at DESC LIMIT 1`,
    { before },
  );
  // At least one payment must match, or this fails on the missing id.
  return db.get(payments, paid!.id);
}
