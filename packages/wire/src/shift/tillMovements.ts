import Type, { type Static } from 'typebox';
import { Authorship } from '../bills/bills.ts';
import { Amount, EventId, Id, IdOrNone, Money, OneOf, Time } from '../fields.ts';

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
  category_id: Type.Optional(Id),
  /** Where transferred cash went, such as "bank". */
  to: Type.Optional(Type.String({ maxLength: 60 })),
  staff_user_id: Type.Optional(Id),
  service_staff_id: Type.Optional(Id),
  person_name: Type.Optional(Type.String({ maxLength: 200 })),
  /** The bill that was paid, or only whom. */
  supplier_invoice_id: Type.Optional(Id),
  supplier_id: Type.Optional(Id),
});
export type MovementPurpose = Static<typeof MovementPurpose>;

export const TillMovement = Type.Object({
  id: Id,
  shift_id: Id,
  type: TillMovementType,
  amount: Amount,
  reason: Type.String(),
  actor_user_id: Id,
  manager_override_user_id: Type.Optional(Id),
  /** Only the till says who did or approved it. */
  is_unproven: Type.Optional(Type.Boolean()),
  created_at: Time,
  client_event_id: Type.Optional(EventId),
  device_id: Type.Optional(Id),
  purpose: Type.Optional(MovementPurpose),
  recurring: Type.Optional(Type.Record(Type.String(), Type.Unknown())),
});
export type TillMovement = Static<typeof TillMovement>;

export const TillMovementList = Type.Object({ movements: Type.Array(TillMovement) });
export type TillMovementList = Static<typeof TillMovementList>;

export const NewTillMovement = Type.Object({
  ...Authorship,
  type: TillMovementType,
  /** Doesn't count for opening the drawer without a sale. */
  amount: Amount,
  reason: Type.String({ maxLength: 2000 }),
  actor_user_id: IdOrNone,
  manager_override_user_id: Type.Optional(IdOrNone),
  purpose: TillMovement.properties.purpose,
  recurring: TillMovement.properties.recurring,
  device_id: Type.Optional(Id),
});
export type NewTillMovement = Static<typeof NewTillMovement>;

/** What people still owe on money that they took in advance. */
export const StaffAdvances = Type.Object({
  people: Type.Array(
    Type.Object({
      staff_user_id: Type.Optional(Id),
      service_staff_id: Type.Optional(Id),
      balance_minor: Money,
    }),
  ),
});
export type StaffAdvances = Static<typeof StaffAdvances>;
