import Type, { type Static } from 'typebox';
import { Authorship } from '../bills/bills.ts';
import { Amount, EventId, Id, IdOf, LooseId, Money, OneOf, OrNone, Time } from '../fields.ts';
import { RecurringLink } from './recurringExpenses.ts';

/** Cash put in, paid out or brought to the safe, and the drawer opened without a sale. */
export const TillMovementType = OneOf(['pay_in', 'pay_out', 'drop', 'no_sale']);
export type TillMovementType = Static<typeof TillMovementType>;

/** What the cash was for. Each kind has fields of its own. */
export const MovementPurpose = Type.Object({
  kind: OneOf([
    'expense',
    'transfer',
    'staff_advance',
    'staff_advance_repayment',
    'owner_capital',
    'supplier_payment',
    /** The float of a till that joined a running shift. */
    'opening_float',
  ]),
  category_id: Type.Optional(LooseId),
  /** One of `TRANSFER_TARGETS`. */
  to: Type.Optional(Type.String({ maxLength: 60 })),
  staff_user_id: Type.Optional(IdOf('users')),
  /** Advances are one sum for the whole business: it may be somebody of another outlet who pays theirs back here. */
  service_staff_id: Type.Optional(IdOf('service_staff', { anywhere: true })),
  person_name: Type.Optional(Type.String({ maxLength: 200 })),
  /** The bill that was paid, or only whom. */
  supplier_invoice_id: Type.Optional(IdOf('supplier_invoices')),
  supplier_id: Type.Optional(IdOf('suppliers')),
});
export type MovementPurpose = Static<typeof MovementPurpose>;

/** Money that was booked and turned out never to have been spent. */
export const Undone = {
  voided_at: Type.Optional(Time),
  voided_by_user_id: Type.Optional(IdOf('users')),
  void_reason: Type.Optional(Type.String()),
};

export const TillMovement = Type.Object({
  id: Id,
  shift_id: IdOf('shifts'),
  type: TillMovementType,
  amount: Amount,
  reason: Type.String(),
  actor_user_id: IdOf('users'),
  manager_override_user_id: Type.Optional(IdOf('users')),
  /** Only the till says who did or approved it. */
  is_unproven: Type.Optional(Type.Boolean()),
  created_at: Time,
  client_event_id: Type.Optional(EventId),
  device_id: Type.Optional(IdOf('devices')),
  purpose: Type.Optional(MovementPurpose),
  /** How often somebody has said anew what it was for. */
  seq: Type.Optional(Type.Integer({ minimum: 0 })),
  recurring: Type.Optional(RecurringLink),
  /** Somebody has counted the drawer: it was opened for nothing else. */
  counted_minor: Type.Optional(Amount),
  /** The drawer was counted with another amount, which was put right since. */
  counted_as_minor: Type.Optional(Amount),
  ...Undone,
});
export type TillMovement = Static<typeof TillMovement>;

/** What cash with the same note was for the last time. */
export const EarlierPurpose = Type.Object({ purpose: MovementPurpose, at: Time });
export type EarlierPurpose = Static<typeof EarlierPurpose>;

export const ListedTillMovement = Type.Object({
  ...TillMovement.properties,
  actor_name: Type.String(),
  /** Of whoever agreed to it. */
  approver_name: Type.Optional(Type.String()),
  has_receipt_photo: Type.Boolean(),
  /** Of a count: what should have been there at that moment. */
  expected_minor: Type.Optional(Money),
  /** Only where nobody has said yet what it was for. */
  earlier: Type.Optional(EarlierPurpose),
});
export type ListedTillMovement = Static<typeof ListedTillMovement>;

export const TillMovementList = Type.Object({ movements: Type.Array(ListedTillMovement) });
export type TillMovementList = Static<typeof TillMovementList>;

export const NewTillMovement = Type.Object({
  ...Authorship,
  type: TillMovementType,
  /** Doesn't count for opening the drawer without a sale. */
  amount: Amount,
  reason: Type.String({ maxLength: 2000 }),
  actor_user_id: OrNone(IdOf('users')),
  manager_override_user_id: Type.Optional(OrNone(IdOf('users'))),
  purpose: TillMovement.properties.purpose,
  recurring: TillMovement.properties.recurring,
  counted_minor: TillMovement.properties.counted_minor,
  device_id: Type.Optional(IdOf('devices')),
});
export type NewTillMovement = Static<typeof NewTillMovement>;

export const BookedTillMovement = Type.Object({
  ...TillMovement.properties,
  /** The recurring expense that it was to pay had been paid before. */
  recurring_link_dropped: Type.Optional(Type.Boolean()),
});
export type BookedTillMovement = Static<typeof BookedTillMovement>;

/** What people still owe on money that they took in advance. */
export const StaffAdvances = Type.Object({
  people: Type.Array(
    Type.Object({
      staff_user_id: Type.Optional(IdOf('users')),
      service_staff_id: Type.Optional(IdOf('service_staff')),
      /** Of whoever isn't in the team: they were written down by name. */
      person_name: MovementPurpose.properties.person_name,
      /** Of whoever is or was in the team: their till may not know them any more. */
      name: Type.Optional(Type.String()),
      balance_minor: Money,
    }),
  ),
});
export type StaffAdvances = Static<typeof StaffAdvances>;

/** What had really moved of cash that was mistyped; 0 where none had. */
export const CorrectMovement = Type.Object({ client_event_id: EventId, amount_minor: Amount });
export type CorrectMovement = Static<typeof CorrectMovement>;
