import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, LooseId, Nullable, OneOf, OrNone, Time } from '../fields.ts';
import { BusinessDate } from '../service/serviceStaff.ts';
import { MemberPlan } from './memberPlan.ts';

export const MemberFreeze = Type.Object({ id: Id, from: BusinessDate, until: BusinessDate });

/** One bought period of a membership. A renewal is another one. */
export const Membership = Type.Object({
  id: Id,
  /** Nobody while the counter doesn't know whose it is. */
  customer_id: Nullable(IdOf('customers')),
  plan_item_id: IdOf('items'),
  plan_name: Type.String(),
  /** The terms as they were when it was sold. */
  plan: MemberPlan,
  member_no: Type.String(),
  kind: OneOf(['purchase', 'opening']),
  /** Of the plan, that were paid; 1 in what older versions have kept. */
  periods: Type.Optional(Type.Integer()),
  outlet_id: IdOf('outlets'),
  order_id: Nullable(IdOf('orders')),
  starts_on: BusinessDate,
  /** With all frozen days behind it. */
  ends_on: BusinessDate,
  freezes: Type.Array(MemberFreeze),
  cancelled: Type.Boolean(),
  sold_at: Time,
  /** Visits since `cycle_start`: another cycle has none yet. */
  visits_used: Type.Integer(),
  cycle_start: BusinessDate,
  last_checkin_at: Nullable(Time),
  /** Grows with each change of any membership of the business. */
  seq: Type.Integer(),
});
export type Membership = Static<typeof Membership>;

export const MembershipRow = Type.Object({
  ...Membership.properties,
  customer_name: Type.String(),
  customer_phone: Nullable(Type.String()),
  class_access: OneOf(['all', 'listed', 'none']),
  class_item_ids: Type.Array(IdOf('items')),
});
export type MembershipRow = Static<typeof MembershipRow>;

/** What has changed since the highest `seq` that the till knows; without it, all that the outlet needs offline. */
export const MembershipQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  since: Type.Optional(Type.Integer()),
});
export const MembershipList = Type.Object({ rows: Type.Array(MembershipRow), seq: Type.Integer() });
export type MembershipList = Static<typeof MembershipList>;

export const MembershipSearch = Type.Object({
  outlet_id: IdOf('outlets'),
  q: Type.String({ maxLength: 200 }),
});
export const MembershipsFound = Type.Object({ rows: Type.Array(MembershipRow) });
export const MembershipAnswer = Type.Object({ membership: MembershipRow });
export type MembershipAnswer = Static<typeof MembershipAnswer>;

const once = { client_event_id: EventId };

export const FreezeMembership = Type.Object({ ...once, from: BusinessDate, until: BusinessDate });
/** From this day on they come again. */
export const UnfreezeMembership = Type.Object({ ...once, from: BusinessDate });
/** Their visits are used up, and the next period is paid: it begins now. */
export const BeginMembership = Type.Object({
  ...once,
  /** Where they stand at the door: it may be tomorrow there already. Earlier tills don't say it. */
  outlet_id: Type.Optional(IdOf('outlets')),
});
export const ChangeMembership = Type.Object({
  ...once,
  ends_on: BusinessDate,
  reason: Type.String({ minLength: 1, maxLength: 200, pattern: '\\S' }),
});
/** Of one that was brought along by mistake. */
export const RemoveMembership = Type.Object(once);
export const OwnMembership = Type.Object({ ...once, customer_id: IdOf('customers') });
/** Brought along from whatever the business used before. */
export const OpeningMembership = Type.Object({
  ...once,
  outlet_id: IdOf('outlets'),
  customer_id: IdOf('customers'),
  item_id: IdOf('items'),
  starts_on: BusinessDate,
  ends_on: BusinessDate,
  member_no: Type.Optional(Type.String({ maxLength: 40 })),
});

export const MEMBER_ATTENTION = [
  'checkin_inactive',
  'checkin_duplicate',
  'checkin_unknown',
  'member_unowned',
  'member_till_dates_differ',
  'member_no_duplicate',
] as const;

/** Something that nobody at the till could decide. */
export const MemberAttentionItem = Type.Object({
  kind: OneOf([...MEMBER_ATTENTION]),
  ref_id: LooseId,
  at: Time,
  customer_id: Type.Optional(Nullable(OrNone(IdOf('customers')))),
  customer_name: Type.Optional(Type.String()),
  membership_id: Type.Optional(Nullable(IdOf('memberships'))),
  /** The days on the receipt, where they are other ones than those of the membership. */
  said_from: Type.Optional(Nullable(BusinessDate)),
  said_until: Type.Optional(Nullable(BusinessDate)),
  /** Its days by now. */
  starts_on: Type.Optional(BusinessDate),
  ends_on: Type.Optional(BusinessDate),
});
export type MemberAttentionItem = Static<typeof MemberAttentionItem>;
export const MemberAttention = Type.Object({ items: Type.Array(MemberAttentionItem) });
export const ReviewMemberAttention = Type.Object({ kind: OneOf([...MEMBER_ATTENTION]), ref_id: LooseId });

/** Three digits that begin the member numbers of one till, so that two without a connection never give the same. */
export const MemberNoBlock = Type.Object({ block: Type.String() });
export type MemberNoBlock = Static<typeof MemberNoBlock>;
