import Type, { type Static } from 'typebox';
import { Amount, EventId, IdOf, IdTextOf, Nullable, OneOf } from '../fields.ts';

/** What somebody took off a whole bill by hand. */
export const BillDiscount = Type.Object({
  /** With the taxes in its prices. Of a percentage: what it came to when it was given. */
  amount: Amount,
  reason: Type.String({ maxLength: 2000 }),
  preset_id: Type.Optional(IdTextOf('discount_presets')),
  /** A percentage stays one while guests go on ordering. */
  rule: Type.Optional(
    Type.Object({
      kind: OneOf(['percent']),
      value: Type.String({ maxLength: 20 }),
      max_discount_minor: Type.Optional(Nullable(Amount)),
    }),
  ),
});
export type BillDiscount = Static<typeof BillDiscount>;

/** What the guests of an open bill were promised, for every till to know before they pay. */
export const Reductions = Type.Object({
  discount: Type.Optional(BillDiscount),
  promotions: Type.Array(
    Type.Object({
      promotion_id: IdOf('promotions'),
      /** As the guest said it. */
      coupon_code: Type.Optional(Type.String({ maxLength: 60 })),
    }),
    { maxItems: 50 },
  ),
  /** Who agreed to more than the staff may give. */
  discount_approval_id: Type.Optional(IdOf('discount_approvals')),
  /** What they want to give on top. Missing where nothing is said of it. */
  tip_amount: Type.Optional(Amount),
});
export type Reductions = Static<typeof Reductions>;

/** Takes the place of all that was taken off the bill before. */
export const SetReductions = Type.Object({ client_event_id: EventId, ...Reductions.properties });
export type SetReductions = Static<typeof SetReductions>;

/** The approval as other tills read it with the bill. */
export const GivenApproval = Type.Object({
  /** Missing while only the till that saw the PIN knows of it. */
  discount_approval_id: Type.Optional(IdOf('discount_approvals')),
  approver_user_id: IdOf('users'),
  amount: Amount,
  base: Amount,
  /** To a sum; otherwise to a share of the bill, which may grow. */
  is_sum: Type.Optional(Type.Boolean()),
});
export type GivenApproval = Static<typeof GivenApproval>;
