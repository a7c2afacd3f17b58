import type { BillLeft, HandoverReport } from '@meradin/wire/shift/shiftReports';
import { paidFor } from '../bills/money.ts';
import { openBills } from '../bills/openOrder.ts';
import { figuresOfBills } from '../bills/workedOut.ts';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { arrivedFor } from '../payment/qrisCharges.ts';
import { playedSoFar } from '../rental/playedSoFar.ts';
import { floorTables } from '../tables/tables.ts';
import { shiftSums } from './shiftFigures.ts';
import { type ShiftRow, shifts } from './shiftRows.ts';

/** What the next cashier needs to know of a shift. A closed one stays as it was handed over. */
export function handoverOf(db: Db, shift: ShiftRow, now: string): HandoverReport {
  const nameOf = (id: string | null) => db.find(users, id)?.display_name || undefined;
  const { figures, expected_cash } = shift.figures
    ? { ...shift, figures: shift.figures }
    : shiftSums(db, shift);
  const next = db.find(shifts, shift.handed_to_shift_id);
  const { closed_at, counted_cash, closed_by_user_id: closer } = shift;
  // Whoever takes a drawer over may close the shift before, but it was the other who had it.
  const giver = closer && closer !== next?.cashier_user_id ? closer : shift.cashier_user_id;
  return {
    ...figures,
    shift_id: shift.id,
    outlet_id: shift.outlet_id,
    as_of: closed_at ?? now,
    handed_by: nameOf(giver) ?? '',
    approved_by: nameOf(shift.approved_by_user_id),
    expected_cash: expected_cash ?? 0,
    open_bills: closed_at ? shift.bills_left : billsLeft(db, shift.outlet_id, now),
    ...(closed_at && { closed_at }),
    ...(counted_cash !== null && !shift.cash_count_skipped && { counted_cash }),
    ...(next && {
      taken_by: nameOf(next.cashier_user_id) ?? '',
      next_opening_float: next.opening_float,
    }),
  };
}

/** The bills that guests still have to pay at this moment, the oldest first. */
export function billsLeft(db: Db, outletId: string, at: string): BillLeft[] {
  const open = openBills(db, outletId).filter(({ opened_at }) => opened_at <= at);
  const figuresOf = figuresOfBills(db, open);
  return open
    .map((order) => ({ order, played: playedSoFar(db, order.id, at) }))
    .map(({ order, played }) => ({
      order_number: order.order_number,
      opened_at: order.opened_at,
      due_minor: Math.max(
        0,
        figuresOf(order).grand_total + played.amount - paidFor(db, order) - arrivedFor(db, order),
      ),
      ...(played.units && { playing: played.units }),
      ...(order.fulfillment_type && { fulfillment_type: order.fulfillment_type }),
      ...(order.table_id && { table_code: db.find(floorTables, order.table_id)?.code }),
    }));
}
