import { courseBills, paidMonths } from '@meradin/domain/courses/courseBills';
import { NameFee, SettleCoursePayment, type UnnamedFee } from '@meradin/wire/courses/courses';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orderItems, orders, refunds } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { courseTerms } from './earlierPrices.ts';
import { payMonths } from './payCourses.ts';
import { type CoursePaymentRow, courseEnrolments, coursePayments } from './rows.ts';

const DAY_MS = 86_400_000;
/** Older ones have been settled between people. */
const LOOKS_BACK_DAYS = 366;

export const unnamedFeeRoutes = resource('unnamed_fees', (route) => {
  route.post(
    '/v1/kursus/billing/link',
    { who: { can: 'kursus.billing.adjust' }, body: NameFee, tells: 'members_changed' },
    ({ db, body, now }) => {
      const enrolment = db.get(courseEnrolments, body.enrolment ?? body.course_enrolment_id ?? '');
      const line = db.get(orderItems, body.order_item_id);
      const order = db.get(orders, line.order_id);
      if (line.item_id !== enrolment.course_item_id) refuse(422, 'not_a_course');
      if (line.kursus?.enrolment_id) refuse(422, 'spp_month_paid', { month: body.month });
      const kursus = { line: 'spp', enrolment_id: enrolment.id, billing_month: body.month } as const;
      payMonths(db, order, db.update(orderItems, line.id, { kursus }), { now, isOnce: true });
    },
  );

  route.post(
    '/v1/kursus/billing/move',
    { who: { can: 'kursus.billing.adjust' }, body: SettleCoursePayment, tells: 'members_changed' },
    ({ db, body: { enrolment_id, order_id, month, to_month, only_late_fee } }) => {
      db.get(courseEnrolments, enrolment_id);
      const paid = db.first(coursePayments, { enrolment_id, order_id, month });
      // It was moved by the first press.
      if (!paid && to_month && db.first(coursePayments, { enrolment_id, order_id, month: to_month })) return;
      if (!paid) return refuse(404, 'not_found');
      if (only_late_fee) return void db.update(coursePayments, paid.id, { late_fee_over: null });
      if (to_month && paidMonths(db.list(coursePayments, { enrolment_id, month: to_month })).length > 0) {
        refuse(422, 'spp_month_paid', { month: to_month });
      }
      db.update(
        coursePayments,
        paid.id,
        to_month
          ? { month: to_month, late_fee_over: lateFeeOver(db, paid, to_month) }
          : { is_settled: true, late_fee_over: null },
      );
    },
  );
});

/** What was paid for being late goes with the month's fee only as far as the other month is late, too. */
function lateFeeOver(db: Db, paid: CoursePaymentRow, to_month: string): CoursePaymentRow['late_fee_over'] {
  const { enrolment_id, order_id, order_item_id, month, paid_on } = paid;
  const of = order_item_id && db.get(orderItems, order_item_id).kursus?.enrolment_id;
  const late = db
    .list(orderItems, { order_id })
    .find(
      ({ kursus }) =>
        kursus?.line === 'late_fee' && kursus.enrolment_id === of && kursus.billing_month?.startsWith(month),
    );
  if (!late) return paid.late_fee_over;
  const { joined_on: joinedOn, course_item_id, outlet_id } = db.get(courseEnrolments, enrolment_id);
  const place = { firstMonth: to_month, joinedOn, stopMonth: null, skipped: [], paid: [] };
  const terms = courseTerms(db, course_item_id, db.get(outlets, outlet_id));
  const owed = courseBills(place, terms, paid_on).find((bill) => bill.month === to_month)?.lateFee ?? 0;
  const amount_minor = late.line_subtotal - (late.line_discount ?? 0) - owed;
  return amount_minor > 0 ? { order_item_id: late.id, amount_minor } : null;
}

/** Until it has a name, that month would be asked for again. */
export function unnamedFees(db: Db, outlet: Outlet, now: string): UnnamedFee[] {
  const since = new Date(Date.parse(now) - LOOKS_BACK_DAYS * DAY_MS).toISOString();
  const found = db.select<{ id: string }>(
    `SELECT line.id FROM orders sold JOIN order_items line ON line.order_id = sold.id
      JOIN items course ON course.id = line.item_id
    WHERE sold.outlet_id = :outlet AND sold.status = 'closed' AND sold.closed_at > :since
      AND json_extract(course.member, '$.billing') = 'monthly_due' AND line.kitchen_state != 'cancelled'
      AND json_extract(line.kursus, '$.enrolment_id') IS NULL
    ORDER BY sold.closed_at`,
    { outlet: outlet.id, since },
  );
  return found.flatMap(({ id }) => {
    const { order_id, item_id, line_subtotal, line_discount } = db.get(orderItems, id);
    const order = db.get(orders, order_id);
    const isBack = db
      .list(refunds, { order_id })
      .some(({ lines }) => lines.some(({ order_item_id }) => order_item_id === id));
    if (isBack) return [];
    return {
      order_item_id: id,
      order_number: order.order_number,
      course_item_id: item_id,
      customer_name: db.find(customers, order.customer_id)?.name || '',
      amount_minor: line_subtotal - (line_discount ?? 0),
      paid_on: businessDate(outlet, order.closed_at ?? now),
    };
  });
}
