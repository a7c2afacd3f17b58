import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Money, Nullable, Time } from '../fields.ts';
import { MemberPlan } from '../membership/memberPlan.ts';
import { BusinessDate } from '../service/serviceStaff.ts';
import { Kept } from '../session/otp.ts';

/** "2027-01" */
export const Month = Type.String({ pattern: '^\\d{4}-(0[1-9]|1[0-2])$' });

export const CoursePayment = Type.Object({
  month: Month,
  order_id: IdOf('orders'),
  amount_minor: Money,
  paid_on: BusinessDate,
  /** Somebody knows that it was paid for a month that was paid already, or not asked for, and has seen to it. */
  is_settled: Type.Optional(Type.Boolean()),
});
export type CoursePayment = Static<typeof CoursePayment>;

/** Somebody who comes every week and pays by the month. */
export const CourseEnrolment = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  /** What the fee is: an item whose membership is billed monthly. */
  course_item_id: IdOf('items'),
  /** The class that they come to. Null: to all lessons of the course. */
  template_id: Nullable(IdOf('class_templates')),
  participant_customer_id: IdOf('customers'),
  participant_name: Type.String(),
  /** A parent, or whoever takes part. */
  payer_customer_id: IdOf('customers'),
  payer_name: Type.String(),
  payer_phone: Type.String(),
  joined_on: BusinessDate,
  first_month: Month,
  /** The first month that isn't paid any more. */
  stop_month: Nullable(Month),
  skipped_months: Type.Array(Month, { maxItems: 60 }),
  /** A month may stand here twice: two tills took money for it. */
  payments: Type.Array(
    // By when the bill was opened it is found among past sales.
    Type.Object({
      ...CoursePayment.properties,
      order_opened_at: Type.Optional(Time),
      /** Where it was paid: families pay where they are. */
      order_outlet_id: Type.Optional(IdOf('outlets')),
      /** Of a late fee that was paid for a month from which the payment was moved. It isn't the shop's. */
      late_fee_over_minor: Type.Optional(Money),
    }),
  ),
});
export type CourseEnrolment = Static<typeof CourseEnrolment>;

/** A class of a course, for which there are so many places. */
export const CourseGroup = Type.Object({
  id: Id,
  course_item_id: IdOf('items'),
  name: Type.String(),
  weekdays: Type.Array(Type.Integer()),
  start_min: Type.Integer(),
  /** 0: as many as come. */
  capacity: Type.Integer(),
});
export type CourseGroup = Static<typeof CourseGroup>;

/** The fee of a course that somebody has paid, and nobody knows for whom. */
export const UnnamedFee = Type.Object({
  order_item_id: IdOf('order_items'),
  order_number: Type.String(),
  course_item_id: IdOf('items'),
  customer_name: Type.String(),
  amount_minor: Money,
  paid_on: BusinessDate,
});
export type UnnamedFee = Static<typeof UnnamedFee>;
export const NameFee = Type.Object({
  order_item_id: IdOf('order_items'),
  /** Whose fee it is: their place in the course, which may be at another outlet than the one that was paid. */
  enrolment: Type.Optional(IdOf('course_enrolments', { anywhere: true })),
  /** The same, from earlier tills; only of their own outlet. */
  course_enrolment_id: Type.Optional(IdOf('course_enrolments')),
  month: Month,
  client_event_id: EventId,
});

/** One payment of a month too many: it counts for another one, or somebody has seen to it. */
export const SettleCoursePayment = Type.Object({
  enrolment_id: IdOf('course_enrolments', { anywhere: true }),
  order_id: IdOf('orders'),
  month: Month,
  /** Missing: nothing moves. */
  to_month: Type.Optional(Month),
  /** Somebody has seen to the late fee that was paid with it, and the payment itself stays as it is. */
  only_late_fee: Type.Optional(Type.Boolean()),
  client_event_id: EventId,
});
export type SettleCoursePayment = Static<typeof SettleCoursePayment>;

export const CourseQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const CourseList = Type.Object({
  enrolments: Type.Array(CourseEnrolment),
  /** Of the other outlets: families pay where they are. */
  elsewhere: Type.Optional(Type.Array(CourseEnrolment)),
  /** What a course cost until a day, and by which plan, the oldest first: what has fallen due doesn't change. */
  earlier_prices: Type.Optional(
    Type.Array(
      Type.Object({
        course_item_id: IdOf('items'),
        until: BusinessDate,
        price: Money,
        plan: Type.Optional(
          Type.Pick(MemberPlan, [
            'spp_months',
            'due_day',
            'late_after_days',
            'late_fee_minor',
            'late_fee_per',
            'late_fee_cap_minor',
          ]),
        ),
      }),
    ),
  ),
  groups: Type.Array(CourseGroup),
  unnamed: Type.Array(UnnamedFee),
  /** When each payer was reminded last. */
  reminded: Type.Record(Type.String(), Type.String()),
});
export type CourseList = Static<typeof CourseList>;

export const NewCourseEnrolment = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  course_item_id: IdOf('items'),
  template_id: Type.Optional(Nullable(IdOf('class_templates'))),
  customer_id: IdOf('customers'),
  /** A child, who needs no number. Missing: the customer takes part. */
  participant_name: Type.Optional(Type.String({ maxLength: 200 })),
  start_month: Month,
  /** One more than there are places for. */
  confirm_over: Type.Optional(Type.Boolean()),
});
export type NewCourseEnrolment = Static<typeof NewCourseEnrolment>;
export const CourseChange = Type.Object({
  /** They take another course from now on: the answer is their place in that one. */
  course_item_id: Type.Optional(IdOf('items')),
  template_id: Type.Optional(Nullable(IdOf('class_templates'))),
  stop_month: Type.Optional(Nullable(Month)),
  /** All of them, as earlier tills send them: what another one has changed meanwhile is lost. */
  skipped_months: Type.Optional(Type.Array(Month, { maxItems: 60 })),
  month_off: Type.Optional(Type.Object({ month: Month, is_off: Type.Boolean() })),
});
export type CourseChange = Static<typeof CourseChange>;

export const RemindPayers = Type.Object({
  outlet_id: IdOf('outlets'),
  payer_ids: Type.Array(IdOf('customers'), { minItems: 1, maxItems: 500 }),
  client_event_id: EventId,
});
export const RemindAnswer = Type.Object({
  sent: Type.Array(IdOf('customers')),
  without_phone: Type.Array(IdOf('customers')),
  ...Kept,
});
export type RemindAnswer = Static<typeof RemindAnswer>;
