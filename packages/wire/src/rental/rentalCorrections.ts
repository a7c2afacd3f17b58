import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LooseId, Nullable, OneOf } from '../fields.ts';
import { Kept } from '../session/otp.ts';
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
export const CorrectRentalUnit = Type.Object({ ...Written, target_table_id: IdOf('floor_tables') });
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
export const ResolveRental = Type.Object({
  client_event_id: EventId,
  keep_session_id: IdOf('rental_sessions'),
});
export type ResolveRental = Static<typeof ResolveRental>;

/** For what guests broke or lost. */
export const FineRental = Type.Object({
  ...Written,
  amount: Type.Intersect([Amount, Type.Integer({ minimum: 1 })]),
});
export type FineRental = Static<typeof FineRental>;

/** Puts time that stands on no bill onto an open one, or a new one. */
export const BillRental = Type.Object({ client_event_id: EventId, order_id: Type.Optional(IdOf('orders')) });
export type BillRental = Static<typeof BillRental>;

/** Play that no till had told of in time. */
export const MissedRental = Type.Object({
  ...Written,
  table_id: IdOf('floor_tables'),
  started_at: Second,
  stopped_at: Second,
  mode: OneOf(['open', 'package']),
  package_id: Type.Optional(Nullable(IdOf('rental_packages'))),
  member_customer_id: Type.Optional(Nullable(IdOf('customers'))),
  guest_name: Type.Optional(Type.String({ maxLength: 200 })),
  kuota_lot_ids: Type.Optional(Type.Array(IdOf('rental_kuota_lots', { anywhere: true }))),
  /** Of an open bill that takes the time; else there is a new one. */
  order_id: Type.Optional(IdOf('orders')),
});
export type MissedRental = Static<typeof MissedRental>;

export const RecordedRental = Type.Object({ order_id: IdOf('orders'), amount: Amount });
export type RecordedRental = Static<typeof RecordedRental>;

export const BilledRental = Type.Object({ order_id: IdOf('orders') });
export type BilledRental = Static<typeof BilledRental>;

const ONLY_THIS = { additionalProperties: false };

/** What a cashier asks the owner for who isn't there. The owner's yes carries it out. */
export const AskRentalApproval = Type.Object({
  client_event_id: EventId,
  session_id: IdOf('rental_sessions'),
  /** One thing at a time: the owner must not agree to what the message doesn't name. */
  ask: Type.Union([
    Type.Object({ void: VoidRental }, ONLY_THIS),
    Type.Object({ correct: CorrectRental }, ONLY_THIS),
    Type.Object(
      { void_player: Type.Object({ ...VoidRentalPlayer.properties, player_id: IdOf('rental_players') }) },
      ONLY_THIS,
    ),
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
  outlet_id: IdOf('outlets'),
  session_id: IdOf('rental_sessions'),
  /** Where they play by now. */
  table_id: IdOf('floor_tables'),
  /** The player that it is about, else the session. */
  target_id: LooseId,
  requested_by: IdOf('users'),
  requested_by_name: Type.String(),
  expires_at: Second,
  /** Of a no. */
  reason: Type.String(),
  /** It was cancelled because no owner could be told of it. */
  delivery_failed: Type.Optional(Type.Boolean()),
  ...Kept,
});
export type RentalApproval = Static<typeof RentalApproval>;

export const RentalApprovalsQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  status: Type.Literal('pending'),
});

export const RentalApprovals = Type.Object({ approvals: Type.Array(RentalApproval) });
export type RentalApprovals = Static<typeof RentalApprovals>;
