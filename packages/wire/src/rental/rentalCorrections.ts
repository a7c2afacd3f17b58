import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, Nullable, OneOf } from '../fields.ts';
import { Second } from './rentalSessions.ts';

const Reason = Type.String({ maxLength: 200 });
const Written = { client_event_id: EventId, reason: Reason };

/** When the guests really began, or ended. Time that stands on a bill already is billed anew. */
export const CorrectRental = Type.Object({
  ...Written,
  started_at: Type.Optional(Second),
  stopped_at: Type.Optional(Second),
});
export type CorrectRental = Static<typeof CorrectRental>;

/** False where the price stays the same. */
export const CorrectedRental = Type.Object({ adjusted: Type.Boolean() });
export type CorrectedRental = Static<typeof CorrectedRental>;

/** They play somewhere else than the till was told. */
export const CorrectRentalUnit = Type.Object({ ...Written, target_table_id: Id });
export type CorrectRentalUnit = Static<typeof CorrectRentalUnit>;

export const RentalVoidReason = OneOf(['test', 'left_at_once', 'broken', 'wrong_entry', 'other']);
export type RentalVoidReason = Static<typeof RentalVoidReason>;

/** Nobody pays for the time; what was ordered stays. */
export const VoidRental = Type.Object({ ...Written, reason_code: RentalVoidReason });
export type VoidRental = Static<typeof VoidRental>;

export const VoidRentalPlayer = Type.Object({
  client_event_id: EventId,
  reason: RentalVoidReason,
  reason_text: Reason,
});
export type VoidRentalPlayer = Static<typeof VoidRentalPlayer>;

/** Of a unit that was started twice, the start that counts. */
export const ResolveRental = Type.Object({ client_event_id: EventId, keep_session_id: Id });
export type ResolveRental = Static<typeof ResolveRental>;

/** For what guests broke or lost. */
export const FineRental = Type.Object({
  ...Written,
  amount: Type.Intersect([Amount, Type.Integer({ minimum: 1 })]),
});
export type FineRental = Static<typeof FineRental>;

/** Puts time that stands on no bill onto an open one, or a new one. */
export const BillRental = Type.Object({ client_event_id: EventId, order_id: Type.Optional(Id) });
export type BillRental = Static<typeof BillRental>;

/** Play that no till had told of in time. */
export const MissedRental = Type.Object({
  ...Written,
  table_id: Id,
  started_at: Second,
  stopped_at: Second,
  mode: OneOf(['open', 'package']),
  package_id: Type.Optional(Nullable(Id)),
  member_customer_id: Type.Optional(Nullable(Id)),
  guest_name: Type.Optional(Type.String({ maxLength: 200 })),
  kuota_lot_ids: Type.Optional(Type.Array(Id)),
  /** Of an open bill that takes the time; else there is a new one. */
  order_id: Type.Optional(Id),
});
export type MissedRental = Static<typeof MissedRental>;

export const RecordedRental = Type.Object({ order_id: Id, amount: Amount });
export type RecordedRental = Static<typeof RecordedRental>;

export const BilledRental = Type.Object({ order_id: Id });
export type BilledRental = Static<typeof BilledRental>;

const ONLY_THIS = { additionalProperties: false };

/** What a cashier asks the owner for who isn't there. The owner's yes carries it out. */
export const AskRentalApproval = Type.Object({
  client_event_id: EventId,
  session_id: Id,
  /** One thing at a time: the owner must not agree to what the message doesn't name. */
  ask: Type.Union([
    Type.Object({ void: VoidRental }, ONLY_THIS),
    Type.Object({ correct: CorrectRental }, ONLY_THIS),
    Type.Object({ void_player: Type.Object({ ...VoidRentalPlayer.properties, player_id: Id }) }, ONLY_THIS),
    Type.Object({ fine: FineRental }, ONLY_THIS),
    Type.Object({ resolve: ResolveRental }, ONLY_THIS),
    Type.Object({ unbilled: BillRental }, ONLY_THIS),
  ]),
});
export type AskRentalApproval = Static<typeof AskRentalApproval>;

export const RentalApproval = Type.Object({
  id: Id,
  kind: OneOf(['void', 'void_player', 'correct', 'fine', 'resolve', 'unbilled']),
  /** "failed": the owner agreed, but by then it wasn't possible any more. */
  status: OneOf(['pending', 'approved', 'rejected', 'expired', 'cancelled', 'failed']),
  outlet_id: Id,
  session_id: Id,
  /** Where they play by now. */
  table_id: Id,
  /** The player that it is about, else the session. */
  target_id: Id,
  requested_by: Id,
  requested_by_name: Type.String(),
  expires_at: Second,
  /** Of a no. */
  reason: Type.String(),
});
export type RentalApproval = Static<typeof RentalApproval>;

export const RentalApprovalsQuery = Type.Object({ outlet_id: Id, status: Type.Literal('pending') });

export const RentalApprovals = Type.Object({ approvals: Type.Array(RentalApproval) });
export type RentalApprovals = Static<typeof RentalApprovals>;
