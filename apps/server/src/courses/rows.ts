import {
  CourseEnrolment,
  CoursePayment,
  type CourseEnrolment as Enrolment,
} from '@meradin/wire/courses/courses';
import { Id, IdOf, Money, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { customers } from '../customers/rows.ts';

const {
  participant_name: _participant,
  payer_name: _payer,
  payer_phone: _phone,
  payments: _payments,
  ...stored
} = CourseEnrolment.properties;
export const courseEnrolments = table('course_enrolments', Type.Object(stored), { indexes: [['outlet_id']] });
export type CourseRow = RowOf<typeof courseEnrolments>;

/** One for each month that a bill pays. */
export const coursePayments = table(
  'course_payments',
  Type.Object({
    ...CoursePayment.properties,
    id: Id,
    enrolment_id: IdOf('course_enrolments'),
    order_item_id: Nullable(IdOf('order_items')),
    /** The line of a late fee that went with it for another month, and what of it is the family's. */
    late_fee_over: Type.Optional(
      Nullable(Type.Object({ order_item_id: IdOf('order_items'), amount_minor: Money })),
    ),
  }),
  { indexes: [['enrolment_id'], ['order_id']] },
);

export type CoursePaymentRow = RowOf<typeof coursePayments>;

/** One for each month whose money went back. Nobody has paid for it any more, but its line was sold as so many months. */
export const courseMonthsBack = table(
  'course_months_back',
  Type.Object({ id: Id, order_item_id: IdOf('order_items') }),
  {
    indexes: [['order_item_id']],
  },
);

/** When an outlet has last asked whoever pays. Its children's fees are nothing to those of another one. */
export const courseReminders = table(
  'course_reminders',
  Type.Object({
    id: Id,
    payer_customer_id: IdOf('customers'),
    /** Null: of whichever outlet they were, before this was written down. */
    outlet_id: Nullable(IdOf('outlets')),
    at: Time,
  }),
  {
    indexes: [['payer_customer_id']],
    steps: { 'whom it reminded': 'UPDATE course_reminders SET payer_customer_id = id' },
  },
);

export const lastReminded = (db: Db, outletId: string, payer_customer_id: string): string | undefined =>
  db
    .list(courseReminders, { payer_customer_id }, { order: 'at' })
    .findLast(({ outlet_id }) => outlet_id === outletId || outlet_id === null)?.at;

export function courseOf(db: Db, row: CourseRow): Enrolment {
  const payer = db.find(customers, row.payer_customer_id);
  return {
    ...row,
    participant_name: db.find(customers, row.participant_customer_id)?.name ?? '',
    payer_name: payer?.name ?? '',
    payer_phone: payer?.phone ?? '',
    payments: db
      .list(coursePayments, { enrolment_id: row.id })
      .map(({ month, order_id, amount_minor, paid_on, is_settled, late_fee_over }) => {
        const order = db.find(orders, order_id);
        return {
          month,
          order_id,
          amount_minor,
          paid_on,
          is_settled,
          late_fee_over_minor: late_fee_over?.amount_minor,
          order_opened_at: order?.opened_at,
          order_outlet_id: order?.outlet_id,
        };
      }),
  };
}
