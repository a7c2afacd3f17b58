import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LooseId, Nullable, OneOf, OrNone, Time } from '../fields.ts';
import { BusinessDate } from '../service/serviceStaff.ts';

/** What becomes of the session that somebody paid ahead when they don't come. */
const WhenMissed = OneOf(['keep', 'use']);
const Minutes = (maximum: number) => Type.Integer({ minimum: 0, maximum });

const plan = {
  name: Type.String({ minLength: 1, maxLength: 80 }),
  /** What somebody who comes once pays. */
  class_item_id: OrNone(IdOf('items')),
  instructor_staff_id: Nullable(IdOf('service_staff')),
  /** 1 is Monday, 7 is Sunday. */
  weekdays: Type.Array(Type.Integer({ minimum: 1, maximum: 7 }), { minItems: 1, maxItems: 7 }),
  start_min: Minutes(1439),
  duration_min: Type.Integer({ minimum: 1, maximum: 1440 }),
  /** 0: as many as come. */
  capacity: Type.Integer({ minimum: 0, maximum: 500 }),
  room_label: Type.String({ maxLength: 80 }),
  /** The first of those who wait gets a place that becomes free. */
  promotes: Type.Boolean(),
  /** Whoever cancels later than this may lose a session. */
  late_cancel_min: Minutes(10_080),
  no_show_paket: WhenMissed,
  late_cancel_paket: WhenMissed,
  trial_allowed: Type.Boolean(),
  /** A workshop, or an hour more: held on this day alone. */
  only_on: Type.Optional(Nullable(BusinessDate)),
};
/** A class that comes back each week. */
export const KelasTemplate = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  ...plan,
  archived_at: Nullable(Time),
  version: Type.Integer(),
});
export type KelasTemplate = Static<typeof KelasTemplate>;
export const KelasTemplateQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const KelasTemplateList = Type.Object({ templates: Type.Array(KelasTemplate) });
export const NewKelasTemplate = Type.Object({
  outlet_id: IdOf('outlets'),
  ...plan,
  /** Earlier tills send none. */
  client_event_id: Type.Optional(EventId),
});
export type NewKelasTemplate = Static<typeof NewKelasTemplate>;
export const KelasTemplateChange = Type.Object({
  ...plan,
  expected_version: Type.Integer(),
  /** Earlier tills send none. */
  client_event_id: Type.Optional(EventId),
});
export type KelasTemplateChange = Static<typeof KelasTemplateChange>;

export const CLASS_ACCESS = ['member', 'paket', 'trial', 'drop_in'] as const;
/** Somebody's place in a class. */
export const KelasEnrolment = Type.Object({
  id: Id,
  customer_id: Nullable(IdOf('customers')),
  name: Type.String(),
  /** "kursus": as long as they take the course. */
  access: OneOf([...CLASS_ACCESS, 'kursus']),
  status: OneOf([
    'booked',
    'waitlist',
    'attended',
    'no_show',
    /** Told beforehand that they can't come. */
    'excused',
    'cancelled',
    'late_cancelled',
    'cancelled_by_shop',
  ]),
  /** Since when it has that status: who waits is served in this order. */
  status_at: Time,
  membership_id: Nullable(IdOf('memberships')),
  lot_id: Nullable(IdOf('paket_lots')),
  /** The place in a lesson that was missed, for which this one makes up. */
  makeup_of: Nullable(IdOf('class_enrolments')),
  /** The bill that paid for it. */
  order_id: Nullable(IdOf('orders')),
  /** What paid for it ahead: the name of a plan or package. */
  paid_with: Type.String(),
  /** The last day of that plan. */
  until: Nullable(BusinessDate),
  /** Of that package. */
  sessions_left: Nullable(Type.Integer()),
  /** For whoever pays for this place alone: what the class cost when they took it. */
  price_minor: Type.Optional(Amount),
});
export type KelasEnrolment = Static<typeof KelasEnrolment>;

export const KelasSession = Type.Object({
  id: Id,
  template_id: IdOf('class_templates'),
  outlet_id: IdOf('outlets'),
  name: Type.String(),
  class_item_id: OrNone(IdOf('items')),
  price_minor: Amount,
  date: BusinessDate,
  starts_at: Time,
  ends_at: Time,
  instructor_staff_id: Nullable(IdOf('service_staff')),
  instructor_user_id: Nullable(IdOf('users')),
  instructor_name: Type.String(),
  room_label: Type.String(),
  capacity: Type.Integer(),
  status: OneOf(['scheduled', 'cancelled']),
  /** Its instructor has something else at that time. */
  conflicted: Type.Boolean(),
  trial_allowed: Type.Boolean(),
  version: Type.Integer(),
  enrolments: Type.Array(KelasEnrolment),
});
export type KelasSession = Static<typeof KelasSession>;

/** Both days are in it. */
export const KelasSessionQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  from: BusinessDate,
  to: BusinessDate,
});
export const KelasSessionList = Type.Object({ sessions: Type.Array(KelasSession) });

/** Whether somebody may still try this class for nothing. */
export const KelasTrialQuery = Type.Object({ customer_id: IdOf('customers') });
export const KelasTrial = Type.Object({ may_try: Type.Boolean() });

export const NewKelasEnrolment = Type.Object({
  id: Id,
  customer_id: Type.Optional(Nullable(IdOf('customers'))),
  /** Of somebody who isn't known. */
  guest_name: Type.Optional(Type.String({ maxLength: 200 })),
  /** "kursus" only to make up for a lesson. */
  access: OneOf([...CLASS_ACCESS, 'kursus']),
  makeup_of: Type.Optional(IdOf('class_enrolments', { anywhere: true })),
  membership_id: Type.Optional(IdOf('memberships')),
  lot_id: Type.Optional(IdOf('paket_lots')),
  waitlist: Type.Optional(Type.Boolean()),
  /** Somebody at the till decided to take one more than there are places. */
  over_capacity: Type.Optional(Type.Boolean()),
  at: Time,
  client_event_id: EventId,
});
export type NewKelasEnrolment = Static<typeof NewKelasEnrolment>;
/** Somebody comes to this class instead of the one that they had booked. */
export const MoveKelasEnrolment = Type.Object({ client_event_id: EventId });
export const CancelKelasEnrolment = Type.Object({ client_event_id: EventId, at: Time });
export const KelasMark = Type.Object({
  enrolment_id: IdOf('class_enrolments'),
  mark: OneOf(['booked', 'attended', 'no_show', 'excused']),
  at: Time,
  client_event_id: EventId,
  /** Somebody who came without a place. */
  walk_in: Type.Optional(NewKelasEnrolment),
});
export type KelasMark = Static<typeof KelasMark>;

/** Of one class only; the others keep to the plan. */
export const KelasSessionChange = Type.Object({
  instructor_staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
  capacity: Type.Optional(Type.Integer({ minimum: 0, maximum: 500 })),
  /** Somebody knows that more have booked than there will be places for. */
  confirm_over: Type.Optional(Type.Boolean()),
  expected_version: Type.Integer(),
  /** Earlier tills send none. */
  client_event_id: Type.Optional(EventId),
});
export type KelasSessionChange = Static<typeof KelasSessionChange>;
export const KelasSessionAnswer = Type.Object({ session: KelasSession });
export type KelasSessionAnswer = Static<typeof KelasSessionAnswer>;

export const CLASS_MATTERS = [
  'class_over_capacity',
  'class_place_free',
  'class_conflicted',
  'class_no_instructor',
  'class_attendance_missing',
  'class_signup_cancelled_session',
  'class_cancelled_untold',
  'class_promoted_untold',
  'class_dropin_unpaid',
  'class_dropin_refund',
  'class_dropin_paid_twice',
] as const;
/** What somebody has to settle about a class, or about one person's place in it. */
export const KelasAttentionRow = Type.Object({
  kind: OneOf([...CLASS_MATTERS]),
  /** The class, or the place. */
  ref_id: LooseId,
  class_session_id: IdOf('class_sessions'),
  class_name: Type.String(),
  date: BusinessDate,
  starts_at: Time,
  /** How many people it is about. */
  count: Type.Integer(),
  names: Type.Array(Type.String()),
  instructor_name: Type.String(),
  customer_id: Nullable(IdOf('customers')),
  /** What is to be paid, or paid back. */
  amount_minor: Amount,
  /** Of what is to be paid: its bill may add something to that price. */
  class_item_id: Type.Optional(IdOf('items')),
  /** The bill that was paid for nothing. */
  order: Nullable(Type.Object({ id: Id, opened_at: Time })),
});
export type KelasAttentionRow = Static<typeof KelasAttentionRow>;
export const KelasAttention = Type.Object({ items: Type.Array(KelasAttentionRow) });
export const ReviewKelasAttention = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  kind: OneOf([...CLASS_MATTERS]),
  ref_id: LooseId,
  /** Of the row that was seen: what has grown since comes back. */
  count: Type.Integer({ minimum: 0 }),
});
export type ReviewKelasAttention = Static<typeof ReviewKelasAttention>;

const rules = {
  /** Classes can be booked for so long ahead. */
  horizon_weeks: Type.Integer({ minimum: 1, maximum: 12 }),
  /** With which a new class begins; 0: as many as come. */
  default_capacity: Type.Integer({ minimum: 0, maximum: 500, default: 12 }),
  /** Whoever comes through the door has come to their class, too. */
  checkin_marks_attendance: Type.Boolean(),
  /** How long before a class that begins. */
  auto_attend_window_min: Minutes(240),
  /** Who has no tick when a class is over was absent. */
  auto_no_show: Type.Boolean(),
  /** Whoever comes by a package gets a paper with what is left of it. */
  print_paket_use_slip: Type.Boolean(),
  /** 0: nobody is reminded. */
  reminder_hours_before: Type.Integer({ minimum: 0, maximum: 72, default: 3 }),
  /** What ends the messages to customers instead of the usual words. */
  msg_cancelled: Type.String({ maxLength: 500 }),
  msg_promoted: Type.String({ maxLength: 500 }),
  msg_reminder: Type.String({ maxLength: 500 }),
  /** Somebody can try each class once, or one of them all. */
  trial_scope: Type.Enum(['class', 'outlet'], { default: 'class' }),
};
export const KelasSettings = Type.Object({ outlet_id: IdOf('outlets'), ...rules, version: Type.Integer() });
export type KelasSettings = Static<typeof KelasSettings>;
export const KelasSettingsChange = Type.Object({
  ...Type.Partial(Type.Object(rules)).properties,
  expected_version: Type.Integer(),
});
export type KelasSettingsChange = Static<typeof KelasSettingsChange>;
