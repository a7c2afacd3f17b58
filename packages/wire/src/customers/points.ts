import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, Money, Nullable, OneOf, Time } from '../fields.ts';

const Count = Type.Integer({ minimum: 1, maximum: 1_000_000 });

export const EarnRate = Type.Object({ points: Count, per_amount: Amount });
export const RedeemRate = Type.Object({ points: Count, discount_amount: Amount });

/** What members get for what they spend, and what it is worth. A business has one at most. */
export const LoyaltyProgram = Type.Object({
  id: Id,
  is_active: Type.Boolean(),
  archived_at: Nullable(Time),
  earn_rate: EarnRate,
  redeem_rate: RedeemRate,
  min_redemption_points: Type.Integer({ minimum: 0 }),
});
export type LoyaltyProgram = Static<typeof LoyaltyProgram>;

export const LoyaltyProgramList = Type.Object({ loyalty_programs: Type.Array(LoyaltyProgram) });
export type LoyaltyProgramList = Static<typeof LoyaltyProgramList>;

const Rupiah = Type.Integer({ minimum: 1, maximum: 100_000_000 });

/** Only what has changed; a programme that isn't there yet begins with it. */
export const LoyaltyRates = Type.Object({
  /** Spent for one point. */
  per_idr: Type.Optional(Rupiah),
  /** What one point pays. */
  idr_per_point: Type.Optional(Rupiah),
  min_redemption_points: Type.Optional(Type.Integer({ minimum: 0, maximum: 1_000_000 })),
});
export type LoyaltyRates = Static<typeof LoyaltyRates>;

export const LoyaltyChange = Type.Object({ is_active: Type.Boolean() });
export type LoyaltyChange = Static<typeof LoyaltyChange>;

export const PointsKind = OneOf(['earned', 'redeemed', 'returned', 'granted']);

export const PointsEntry = Type.Object({
  id: Id,
  kind: PointsKind,
  /** Below zero what has left the balance. */
  points: Type.Integer(),
  order_number: Type.Optional(Type.String()),
  reason: Type.Optional(Type.String()),
  actor_name: Nullable(Type.String()),
  /** Who agreed to a correction. */
  approver_name: Type.Optional(Type.String()),
  created_at: Time,
});
export type PointsEntry = Static<typeof PointsEntry>;

/** Of a sale that isn't paid yet. */
export const PendingPoints = Type.Object({
  order_number: Type.String(),
  points: Type.Integer(),
  bon_outstanding_minor: Amount,
});
export type PendingPoints = Static<typeof PendingPoints>;

export const PointsHistory = Type.Object({
  balance: Type.Integer(),
  /** The latest first. */
  entries: Type.Array(PointsEntry),
  pending: Type.Array(PendingPoints),
});
export type PointsHistory = Static<typeof PointsHistory>;

export const GrantPoints = Type.Object({
  client_event_id: EventId,
  /** Below zero to take some away. */
  points: Type.Integer({ minimum: -1_000_000, maximum: 1_000_000 }),
  reason: Type.String({ minLength: 3, maxLength: 200 }),
});
export type GrantPoints = Static<typeof GrantPoints>;

/** What a sale has done for its member, as its receipt says. */
export const MemberStand = Type.Object({
  /** After the sale, where it was paid from a balance. */
  stored_value: Type.Optional(Type.Object({ balance: Amount })),
  /** Of money paid ahead: the balance before it, and right after it. */
  top_up: Type.Optional(Type.Object({ before: Money, paid: Amount, bonus: Amount, after: Money })),
  points: Type.Optional(
    Type.Object({
      earned: Type.Integer(),
      /** Come once the member has paid what they owe for it. */
      pending: Type.Integer(),
      balance: Type.Integer(),
    }),
  ),
});
export type MemberStand = Static<typeof MemberStand>;
