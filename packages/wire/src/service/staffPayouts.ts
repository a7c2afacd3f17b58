import Type, { type Static } from 'typebox';
import { Authorship } from '../bills/bills.ts';
import { Amount, EventId, Id, IdOf, Money, Nullable, OneOf, OrNone, Time } from '../fields.ts';
import { BusinessDate } from './serviceStaff.ts';

/** Commission and tips that somebody gets, out of the drawer or from elsewhere. */
export const NewStaffPayout = Type.Object({
  ...Authorship,
  outlet_id: IdOf('outlets'),
  service_staff_id: IdOf('service_staff'),
  commission_minor: Amount,
  tips_minor: Amount,
  source: OneOf(['drawer', 'outside']),
  /** Out of whose drawer. */
  shift_id: Type.Optional(OrNone(IdOf('shifts'))),
  device_id: Type.Optional(OrNone(IdOf('devices'))),
  /** What the till showed as owed: somebody else may have paid meanwhile. */
  owed_seen_minor: Type.Optional(Money),
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
  manager_override_user_id: Type.Optional(IdOf('users')),
});
export type NewStaffPayout = Static<typeof NewStaffPayout>;

export const StaffPayout = Type.Object({
  id: Id,
  service_staff_id: IdOf('service_staff'),
  commission_minor: Amount,
  tips_minor: Amount,
  source: OneOf(['drawer', 'outside']),
  paid_at: Time,
  /** The drawer that it came out of has been counted since. */
  is_counted: Type.Optional(Type.Boolean()),
});
export type StaffPayout = Static<typeof StaffPayout>;

export const PayoutBalance = Type.Object({
  service_staff_id: IdOf('service_staff'),
  /** Since the first day, less what was paid. Below zero: got more than they had earned. */
  owed_minor: Money,
  /** Of it tips, which are paid first. */
  tips_owed_minor: Amount,
  /** Of today. */
  today_minor: Money,
  today_services: Type.Number(),
  today_goods: Type.Number(),
  paid_today_minor: Amount,
});
export type PayoutBalance = Static<typeof PayoutBalance>;

export const PayoutAnswer = Type.Object({ payout: StaffPayout, balance: PayoutBalance });
export type PayoutAnswer = Static<typeof PayoutAnswer>;

export const PayoutBalanceQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const PayoutBalances = Type.Object({
  /** Whoever serves, and whoever has left while money is open. */
  people: Type.Array(PayoutBalance),
  /** What the drawer should hold; null while no shift is open. */
  drawer_minor: Nullable(Money),
  /** Whose drawer that is: whoever pays needn't work in that shift. */
  drawer_shift_id: Type.Optional(Nullable(IdOf('shifts'))),
});
export type PayoutBalances = Static<typeof PayoutBalances>;

/** What the balance of somebody is made of. */
export const PersonAccount = Type.Object({
  balance: PayoutBalance,
  /** Since this day nothing is settled yet. */
  since: BusinessDate,
  /** From before it. */
  carried_minor: Money,
  work: Type.Array(
    Type.Object({ name: Type.String(), kind: Type.String(), count: Type.Number(), amount: Money }),
  ),
  payouts: Type.Array(StaffPayout),
});
export type PersonAccount = Static<typeof PersonAccount>;

/** Somebody else was meant, or another amount: then the right one is paid anew. */
export const UndoStaffPayout = Type.Object({
  client_event_id: EventId,
  reason: Type.Optional(Type.String({ maxLength: 200 })),
});
export type UndoStaffPayout = Static<typeof UndoStaffPayout>;
