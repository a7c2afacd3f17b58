import Type, { type Static } from 'typebox';
import { Amount, EventId, IdOf, Time } from '../fields.ts';
import { BillTerms } from './bills.ts';

/** What a guest takes of one line: some units, or parts of one unit that is cut between several guests. */
export const SplitWireLine = Type.Object({
  order_item_id: IdOf('order_items'),
  /** 0 for a line that is taken whole, and for a cut. */
  units: Type.Number({ minimum: 0, maximum: 1e9 }),
  cut_parts: Type.Optional(Type.Integer({ minimum: 2, maximum: 100 })),
  parts: Type.Optional(Type.Integer({ minimum: 1, maximum: 100 })),
});
export type SplitWireLine = Static<typeof SplitWireLine>;

/** Makes a bill of its own of what one guest pays. */
export const SplitOff = Type.Object({
  parent_id: IdOf('orders'),
  client_event_id: EventId,
  lines: Type.Array(SplitWireLine, { minItems: 1, maxItems: 1000 }),
  /** As the till knew the bill when it told the guest their sum. */
  bill_updated_at: Type.Optional(Time),
});
export type SplitOff = Static<typeof SplitOff>;

/** Fixes what each line bears of the discount of the whole bill. */
export const LockSplit = Type.Object({
  bill_discount: Amount,
  manual_discount_reason: BillTerms.properties.manual_discount_reason,
});
export type LockSplit = Static<typeof LockSplit>;

export const SplitShares = Type.Object({
  shares: Type.Array(Type.Object({ order_item_id: IdOf('order_items'), share: Amount })),
  discount_total: Amount,
});
export type SplitShares = Static<typeof SplitShares>;
