import Type, { type Static } from 'typebox';
import { EventId, IdOf, LooseId, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Expense } from './expenses.ts';
import { EarlierPurpose, MovementPurpose } from './tillMovements.ts';

const Day = Type.String({ format: 'date' });

/** Somebody has said anew what cash was for. */
export const PurposeChange = Type.Object({
  /** Missing where nobody had said anything. */
  before: Type.Optional(MovementPurpose),
  purpose: MovementPurpose,
  by_name: Type.String(),
  at: Time,
});
export type PurposeChange = Static<typeof PurposeChange>;

/** One line of what the business spent, out of the drawer or from elsewhere. */
export const PengeluaranEntry = Type.Object({
  /**
   * Voids take back on a later day what was booked on an earlier one, whose report is printed. "till_rest" came back
   * into the drawer, since less was spent than taken. What staff got of their commission and tips has a page of its own.
   */
  kind: OneOf([
    'till',
    'expense',
    'till_void',
    'expense_void',
    'till_rest',
    'staff_commission',
    'staff_tips',
  ]),
  entry_id: LooseId,
  at: Time,
  /** Of the outlet's business. */
  day: Day,
  /** Missing where that was on the same day. Otherwise somebody chose the day, and `at` has no hour. */
  written_at: Type.Optional(Time),
  /** Below zero where it takes something back. */
  amount_minor: Money,
  /** False where it was taken back on its own day: then it has never been. */
  counts: Type.Boolean(),
  bucket: OneOf(['uncategorised', 'expense', 'not_expense']),
  note: Type.String(),
  money_source: Expense.properties.payment_source,
  purpose: Type.Optional(MovementPurpose),
  /** What a change of the purpose has to name. */
  seq: Type.Integer({ minimum: 0 }),
  actor_name: Type.String(),
  /** Whose drawer it came out of. */
  shift_id: Nullable(IdOf('shifts')),
  /** Its report is printed by then. */
  shift_closed_at: Nullable(Time),
  voided: Type.Boolean(),
  voided_at: Type.Optional(Time),
  voided_by_name: Type.Optional(Type.String()),
  void_reason: Type.Optional(Type.String()),
  has_receipt_photo: Type.Boolean(),
  client_event_id: Type.Optional(EventId),
  /** Only the till says who did or approved it. */
  is_unproven: Type.Optional(Type.Boolean()),
  earlier: Type.Optional(EarlierPurpose),
  /** The first one first. */
  changes: Type.Optional(Type.Array(PurposeChange)),
});
export type PengeluaranEntry = Static<typeof PengeluaranEntry>;

export const PengeluaranQuery = Type.Object({
  from: Day,
  to: Day,
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
  limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 500 })),
  cursor: Type.Optional(Type.String({ maxLength: 100 })),
});
export type PengeluaranQuery = Static<typeof PengeluaranQuery>;

/** The latest first. */
export const PengeluaranPage = Type.Object({
  entries: Type.Array(PengeluaranEntry),
  /** Missing on the last page. */
  next_cursor: Type.Optional(Type.String()),
});
export type PengeluaranPage = Static<typeof PengeluaranPage>;

/** Says of pay-outs what the cash was for, or that it never left. */
export const Classify = Type.Object({
  client_event_id: EventId,
  source: Type.Optional(OneOf(['till_review'])),
  purpose: Type.Union([MovementPurpose, Type.Object({ kind: Type.Literal('not_happened') })]),
  /** Why it never left. */
  reason: Type.Optional(Type.String({ maxLength: 200 })),
  items: Type.Array(
    Type.Object({
      till_movement_id: IdOf('till_movements', { anywhere: true }),
      expected_seq: Type.Integer({ minimum: 0 }),
    }),
    {
      minItems: 1,
      maxItems: 200,
    },
  ),
});
export type Classify = Static<typeof Classify>;

export const ClassifyResult = Type.Object({
  till_movement_id: IdOf('till_movements'),
  status: OneOf([
    'ok',
    /** Somebody else was faster: `seq` is theirs. */
    'classification_changed',
    'movement_unknown',
    'not_a_pay_out',
    'movement_not_happened',
  ]),
  seq: Type.Optional(Type.Integer({ minimum: 0 })),
});
export type ClassifyResult = Static<typeof ClassifyResult>;

export const ClassifyAnswer = Type.Object({ results: Type.Array(ClassifyResult) });
export type ClassifyAnswer = Static<typeof ClassifyAnswer>;
