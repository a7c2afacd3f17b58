import Type, { type Static } from 'typebox';
import { Amount, IdOf, LooseId, Nullable, OneOf, Time } from '../fields.ts';

/** Decimal text, such as "2.5". */
const Quantity = Type.String({ pattern: '^\\d+([.]\\d+)?$' });

/** The other order of a split. */
const SplitRef = Type.Object({
  order_id: IdOf('orders'),
  nota_number: Type.String(),
  status: OneOf(['received', 'started', 'ready', 'collected', 'cancelled']),
});
export type SplitRef = Static<typeof SplitRef>;

/** Where ordered goods stand, as the server works it out from the shelf, the day and the money. */
export const PreorderFacts = Type.Object({
  column: OneOf(['waiting', 'ready', 'late', 'action']),
  /** The day that was promised has passed. */
  late: Type.Boolean(),
  /** Why somebody has to decide; the first reason is the one to show. A till may not know all of them. */
  needs_action: Type.Array(Type.String()),
  forfeit_due: Type.Boolean(),
  forfeit_deadline: Nullable(Time),
  /** What is on the shelf, and promised to nobody else, covers the goods. */
  stock_ready: Type.Boolean(),
  stock_free: Quantity,
  /** Nobody counts these goods: only people know whether they have come. */
  stock_uncounted: Type.Optional(Type.Boolean()),
  /** All preorders that were taken in one go have it. */
  visit_id: Nullable(LooseId),
  visit_position: Type.Integer(),
  visit_size: Type.Integer(),
  /** A fixed fee was kept for another order of the same visit. */
  visit_cancel_fee_taken: Type.Boolean(),
  /** Of goods that came before the others: the order that still waits, or waited, for those. */
  split_root: Type.Optional(SplitRef),
  /** What came before these goods and left, or leaves, under numbers of its own. */
  split_parts: Type.Optional(Type.Array(SplitRef)),
});
export type PreorderFacts = Static<typeof PreorderFacts>;

/** What the row of ordered goods has beyond those of goods that were left here. */
export const PreorderFields = Type.Object({
  goods_qty: Quantity,
  /** How much of it has come and is kept for the customer. */
  goods_ready_qty: Quantity,
  goods_ready_at: Nullable(Time),
  goods_variant_id: Type.Optional(Type.String()),
  unavailable_at: Nullable(Time),
  /** As agreed on the day of ordering: after so many days the shop may keep so much. */
  dp_forfeit_days: Nullable(Type.Integer()),
  dp_forfeit_cap_minor: Nullable(Amount),
  preorder: PreorderFacts,
});
export type PreorderFields = Static<typeof PreorderFields>;
