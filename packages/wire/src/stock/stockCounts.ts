import Type, { type Static } from 'typebox';
import { Pieces } from '../catalog/dualUnit.ts';
import { EventId, Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Quantity, QuantityMoved, UnsyncedTill } from './inventory.ts';

/** Everything, one category, or what has moved since it was counted last. */
const COUNT_SCOPES = ['all', 'category', 'moved'] as const;

/** What was counted of one size. */
export const CountFigure = Type.Object({
  item_variant_id: IdOf('item_variants'),
  counted: Quantity,
  counted_at: Time,
  counted_by: Type.String(),
  /** What should have been there at that moment. Null of what nobody has counted before. */
  expected: Nullable(Quantity),
  /** Of what is weighed and counted in pieces, too. */
  pieces: Type.Optional(Quantity),
  expected_pieces: Type.Optional(Quantity),
  /** Which of the two nobody has found out: it follows from the other. */
  estimated: Type.Optional(OneOf(['pieces', 'weight'])),
  /** What the difference is worth, for whoever sees costs. */
  worth_minor: Type.Optional(Money),
  /** One scan after another and never confirmed: what lay behind something else is missing. */
  is_scanned: Type.Optional(Type.Literal(true)),
  /**
   * Why it won't be booked: somebody has counted it again since, it isn't kept in stock any more, or there are so many
   * pieces and nobody knows what one weighs.
   */
  skipped: Type.Optional(OneOf(['recounted', 'untracked', 'unweighed'])),
});
export type CountFigure = Static<typeof CountFigure>;

/** A count that people are taking, on as many devices as they like. */
export const StockCount = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  scope: OneOf([...COUNT_SCOPES]),
  category_id: Nullable(IdOf('categories')),
  /** Of what has moved: the sizes. */
  moved_ids: Nullable(Type.Array(IdOf('item_variants'))),
  opened_at: Time,
  opened_by: Type.String(),
  figures: Type.Array(CountFigure),
  /** How many entries these figures are made of. */
  entries: Type.Integer(),
});
export type StockCount = Static<typeof StockCount>;

/** A count that is over. */
export const ClosedCount = Type.Object({
  id: Id,
  closed_at: Time,
  closed_by: Type.String(),
  /** Nothing was booked. */
  is_cancelled: Type.Boolean(),
  counted: Type.Integer(),
  differences: Type.Integer(),
  skipped: Type.Integer(),
  worth_minor: Type.Optional(Money),
});
export type ClosedCount = Static<typeof ClosedCount>;

export const CountsQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const CountsAnswer = Type.Object({
  open: Nullable(StockCount),
  last: Nullable(ClosedCount),
  /** How many sizes have moved since they were counted last. */
  moved: Type.Integer(),
  unsynced_tills: Type.Array(UnsyncedTill),
});
export type CountsAnswer = Static<typeof CountsAnswer>;

export const OpenCount = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  scope: OneOf([...COUNT_SCOPES]),
  /** Of a category; without it, the goods that are in none. */
  category_id: Type.Optional(IdOf('categories')),
});
export type OpenCount = Static<typeof OpenCount>;

/** What one device has counted, in the order in which it did. */
export const CountEntries = Type.Object({
  /** The running application: what it sends later was counted later, however slow the way was. */
  client_id: Type.String({ minLength: 1, maxLength: 64, names: null }),
  entries: Type.Array(
    Type.Object({
      /** An entry that arrives twice counts once. */
      id: Id,
      item_variant_id: IdOf('item_variants'),
      /** In place of what was counted before, or beside it: from another shelf, or one scan after another. */
      kind: OneOf(['set', 'add']),
      /** Null takes back what was counted, or with `pieces` says that nobody has weighed them. */
      quantity: Nullable(QuantityMoved),
      pieces: Type.Optional(Pieces),
      /** Only the number was wrong: they weigh what the books say. */
      keep_weight: Type.Optional(Type.Boolean()),
      /** How long ago that was, whatever the device's clock says. */
      ago_ms: Type.Integer({ minimum: 0 }),
    }),
    { minItems: 1, maxItems: 500 },
  ),
});
export type CountEntries = Static<typeof CountEntries>;
export const CountEntriesAnswer = Type.Object({
  figures: Type.Array(CountFigure),
  /** Sizes without a figure. */
  cleared: Type.Array(IdOf('item_variants')),
  entries: Type.Integer(),
});
export type CountEntriesAnswer = Static<typeof CountEntriesAnswer>;

export const FinishCount = Type.Object({
  client_event_id: EventId,
  /** Of the count as it was looked through: nobody books what came in after that. */
  entries: Type.Integer(),
});
export const CancelCount = Type.Object({ client_event_id: EventId });
