import Type, { type Static } from 'typebox';
import { Amount, EventId, IdOf, LooseId, Money } from '../fields.ts';
import { CancelledTitipan, CancelTitipan, CollectTitipan, Written } from '../titipan/titipan.ts';
import { NotaLetter, NotaSeq } from '../titipan/titipanBlock.ts';
import { TitipanRow } from '../titipan/titipanRow.ts';

export const TitipanLinesReady = Type.Object({
  ...Written,
  /** How much of the goods is ready after this write. */
  goods_ready_qty: Type.Union([Type.Number({ minimum: 0 }), Type.String({ pattern: '^\\d+([.]\\d+)?$' })]),
  /** Takes the mark back. */
  release: Type.Optional(Type.Literal(true)),
});
export type TitipanLinesReady = Static<typeof TitipanLinesReady>;

export const MarkedReady = Type.Object({
  ...TitipanRow.properties,
  /** A mark without a connection that came too late to count: somebody has marked, fetched or ended it since. */
  ignored: Type.Optional(Type.Enum(['newer_mark', 'closed'])),
});
export type MarkedReady = Static<typeof MarkedReady>;

export const HandOverPreorder = Type.Object({
  ...CollectTitipan.properties,
  /** The same for all that is fetched and paid in one go. */
  moment_id: Type.Optional(LooseId),
  /** Cash is rounded once for all of it; this is the part that this order carries. */
  rounding_adjustment: Type.Optional(Money),
  serials: Type.Optional(Type.Array(Type.String({ minLength: 1, maxLength: 100 }), { maxItems: 100 })),
  /** Somebody else than the customer. */
  picked_up_by: Type.Optional(Type.String({ maxLength: 80 })),
});
export type HandOverPreorder = Static<typeof HandOverPreorder>;

export const CancelGoods = Type.Object({
  ...CancelTitipan.properties,
  /** Of preorders: without it, what the shop's rule says. */
  fee_minor: Type.Optional(Amount),
});
export type CancelGoods = Static<typeof CancelGoods>;

export const CancelledGoods = Type.Object({
  ...CancelledTitipan.properties,
  /** Of preorders: what was kept. */
  fee_minor: Type.Optional(Amount),
});
export type CancelledGoods = Static<typeof CancelledGoods>;

const Ending = { client_event_id: EventId, device_id: Type.Optional(IdOf('devices')) };

export const ForfeitPreorder = Type.Object({ ...Ending, hand_back: CancelTitipan.properties.hand_back });
export type ForfeitPreorder = Static<typeof ForfeitPreorder>;

/** Nobody can get the goods any more; the money goes back when the customer comes. */
export const PreorderUnavailable = Type.Object({
  ...Ending,
  reason: Type.String({ minLength: 1, maxLength: 200 }),
});
export type PreorderUnavailable = Static<typeof PreorderUnavailable>;

const SplitQuantity = Type.String({ pattern: '^\\d+([.]\\d+)?$' });
export const SplitQuery = Type.Object({ arrived_qty: SplitQuantity });

/** What both parts cost, and how much of the deposit goes with the goods that have come. */
export const SplitQuote = Type.Object({
  arrived_qty: SplitQuantity,
  waiting_qty: SplitQuantity,
  held_minor: Amount,
  moves: Type.Array(Type.Object({ method: Type.String(), amount_minor: Amount })),
  bills: Type.Object({ arrived: Amount, waiting: Amount, before: Amount }),
});
export type SplitQuote = Static<typeof SplitQuote>;

/** Some of the goods have come and are fetched under a number of their own; the others are still waited for. */
export const SplitPreorder = Type.Object({
  ...Ending,
  arrived_qty: SplitQuantity,
  nota_letter: NotaLetter,
  nota_seq: NotaSeq,
  /** As the customer was told. */
  expected: Type.Object({ bill_arrived: Amount, bill_waiting: Amount }),
});
export type SplitPreorder = Static<typeof SplitPreorder>;

export const SplitParts = Type.Object({ arrived: TitipanRow, waiting: TitipanRow });
export type SplitParts = Static<typeof SplitParts>;
