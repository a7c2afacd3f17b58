/*
 * Keeps a payment row for each course month that a bill line pays for, and removes rows when the
 * bill is taken back or lines are returned. payMonths splits a line's money over its months and
 * asks placeIn which enrolment each month belongs to. Both ways back end in reopen, which also
 * notes each reopened month against its bill line. payMonths publishes nothing itself, so whoever
 * calls it directly has to tell the tills.
 */
import { billingOf, coveredMonths, paidMonths } from '@meradin/domain/courses/courseBills';
import { splitEvenly } from '@meradin/domain/money/splitEvenly';
import { type OrderItemRow, type OrderRow, orderItems, refunds } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { refuseTooMany } from '../core/refuseTooLarge.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { courseTermsOn } from './earlierPrices.ts';
import { type CoursePaymentRow, courseEnrolments, courseMonthsBack, coursePayments } from './rows.ts';

/** A bill pays for the months of courses that its lines name. Out of a queue a month may be paid twice: the office sees it. */
export function payCourses(call: BusinessCall, order: OrderRow, lines: readonly OrderItemRow[]): void {
  const { db, isFromQueue, now, publish } = call;
  // The filter is run for what payMonths writes: every line must be gone through, so stopping at
  // the first match would lose payments.
  const paid = lines.filter((line) => payMonths(db, order, line, { now, isOnce: !isFromQueue }));
  if (paid.length > 0) publish(null, { kind: 'members_changed' });
}

/** Answers whether the line pays for any. */
export function payMonths(
  db: Db,
  order: OrderRow,
  line: OrderItemRow,
  { now, isOnce }: { now: string; isOnce: boolean },
): boolean {
  const { line: kind, enrolment_id, billing_month } = line.kursus ?? {};
  const enrolment = db.find(courseEnrolments, enrolment_id);
  if (kind !== 'spp' || !enrolment || !billing_month) return false;
  // A coffee pays for no course.
  if (line.item_id !== enrolment.course_item_id) return isOnce ? refuse(422, 'not_a_course') : false;
  const outlet = db.get(outlets, order.outlet_id);
  const paid_on = businessDate(outlet, order.closed_at ?? now);
  const from = billing_month.slice(0, 7);
  // What the family was told holds, however many months a payment covers by now.
  const terms = courseTermsOn(db, line.item_id, outlet, order.closed_at ?? now);
  // The term is the months that one unit covers: a term of 3 with a quantity of 2 pays for 6
  // months.
  const term = billingOf(from, terms, enrolment.joined_on).months;
  refuseTooMany(term * line.quantity);
  const months = coveredMonths(from, term * line.quantity);
  // The discount comes off first: 650 less 50 over 6 months is 100 each.
  const shares = splitEvenly(line.line_subtotal - (line.line_discount ?? 0), months.length);
  for (const [at, month] of months.entries()) {
    // Looked up month by month, since one line may reach across a change of course.
    const paid = { enrolment_id: placeIn(db, enrolment.id, month), month };
    if (isOnce && paidMonths(db.list(coursePayments, paid)).length > 0)
      refuse(422, 'spp_month_paid', { month });
    const about = { ...paid, order_id: order.id, order_item_id: line.id, paid_on };
    db.insert(coursePayments, { ...about, amount_minor: shares[at]! });
  }
  return true;
}

/** A till that comes back late doesn't know yet that they take another course by then, or have taken several since. */
function placeIn(db: Db, id: string, month: string): string {
  const { outlet_id, participant_customer_id, stop_month } = db.get(courseEnrolments, id);
  if (stop_month === null || month < stop_month) return id;
  // takeOther starts the next course in the very month where the last one stops, which is how the
  // two are matched. A next row must also end later than this one, so the search moves forward
  // each time and comes to an end.
  const next = db
    .list(courseEnrolments, { outlet_id, participant_customer_id, first_month: stop_month })
    .find((place) => place.stop_month === null || place.stop_month > stop_month);
  return next ? placeIn(db, next.id, month) : id;
}

/** The months are open again; of several on one line, the last ones. */
export function refundCourses(call: BusinessCall, order: OrderRow, lines: readonly Returned[]): void {
  const { db } = call;
  // Sorted by month, so that cutting from the end below takes the latest ones.
  const paid = db.list(coursePayments, { order_id: order.id }, { order: 'month' });
  const earlier = db.list(refunds, { order_id: order.id }).flatMap((refund) => refund.lines);
  const unitsIn = (some: readonly Returned[], id: string) =>
    some.reduce((sum, one) => sum + (one.order_item_id === id ? Number(one.quantity) : 0), 0);
  const gone = lines.flatMap(({ order_item_id: id, quantity }) => {
    const months = paid.filter(({ order_item_id }) => order_item_id === id);
    // Rows of earlier returns are gone already, so their units must be left out as well. The
    // present return must not be stored yet, or it would be subtracted too.
    const units = db.get(orderItems, id).quantity - unitsIn(earlier, id);
    // Two units over 6 months: returning one takes the last 6 × 1 / 2 = 3, and returning the other
    // later takes 3 × 1 / 1 = 3.
    return months.slice(months.length - Math.round((months.length * Number(quantity)) / units));
  });
  reopen(call, gone);
  // A month that stays paid loses its note of a late fee when the line that carried the fee is
  // returned. Months in gone are left out because their rows no longer exist.
  const feesBack = paid.filter(
    (row) =>
      !gone.includes(row) &&
      lines.some(({ order_item_id }) => order_item_id === row.late_fee_over?.order_item_id),
  );
  for (const { id } of feesBack) db.update(coursePayments, id, { late_fee_over: null });
  if (feesBack.length > 0) call.publish(null, { kind: 'members_changed' });
}

type Returned = { order_item_id: string; quantity: string };

export const takeBackCourses = (call: BusinessCall, { id: order_id }: OrderRow): void =>
  reopen(call, call.db.list(coursePayments, { order_id }));

function reopen({ db, publish }: BusinessCall, gone: readonly CoursePaymentRow[]): void {
  for (const { id, order_item_id } of gone) {
    db.remove(coursePayments, id);
    // One row for each month, so a line that loses 3 months gets 3. A payment without a bill line
    // is just removed.
    if (order_item_id) db.insert(courseMonthsBack, { order_item_id });
  }
  if (gone.length > 0) publish(null, { kind: 'members_changed' });
}
