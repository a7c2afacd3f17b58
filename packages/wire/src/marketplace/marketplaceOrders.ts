import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** "tokopedia", "shopee" and so on. A new one arrives before the till knows its name. */
const Platform = Type.String();

/** Small enough to be asked for all the time. */
export const MarketplaceCount = Type.Object({
  /** Orders that somebody here still has to do something about. */
  count: Type.Integer(),
  /** Shops of the outlet that are connected. */
  shops: Type.Integer(),
  /** Those of `count` that wait for an answer of whoever packs. */
  packer: Type.Integer(),
  to_pack: Type.Integer(),
});
export type MarketplaceCount = Static<typeof MarketplaceCount>;

export const MarketplaceOrderLine = Type.Object({
  /** Of the linked item; empty while the listing is linked to none. */
  name: Type.String(),
  /** Of the listing, as buyers read it. */
  title: Type.String(),
  quantity: Type.Integer(),
  /** Units that the buyer no longer gets. */
  cancelled: Type.Integer(),
});
export type MarketplaceOrderLine = Static<typeof MarketplaceOrderLine>;

const Units = Type.Integer({ minimum: 0 });

/** What became of the units that a buyer sent back. */
export const ReturnedUnits = Type.Object({ good: Units, damaged: Units, not_returned: Units });
export type ReturnedUnits = Static<typeof ReturnedUnits>;

export const ReturnLine = Type.Object({
  line_id: IdOf('marketplace_order_lines'),
  name: Type.String(),
  title: Type.String(),
  quantity: Type.Integer(),
  recorded: ReturnedUnits,
  /** Missing or 0: nobody knows what a unit cost. */
  unit_cost_minor: Type.Optional(Amount),
  unit_sold_minor: Amount,
});
export type ReturnLine = Static<typeof ReturnLine>;

export const ReturnTask = Type.Object({ id: Id, lines: Type.Array(ReturnLine) });
export type ReturnTask = Static<typeof ReturnTask>;

/** What only a person can do, mostly on the marketplace's own pages. */
export const MARKETPLACE_ACTIONS = [
  'arrange_pickup',
  'hold_packing',
  'answer_cancellation',
  'answer_return',
  'link_listing',
] as const;

export const MarketplaceOrder = Type.Object({
  id: Id,
  platform: Platform,
  shop_name: Type.String(),
  external_order_no: Type.String(),
  /** The sale that was booked for it. */
  order_number: Type.Optional(Type.String()),
  /** By when the courier must have it. */
  ship_by_at: Type.Optional(Time),
  preorder: Type.Boolean(),
  /** Paid to the courier. */
  cod: Type.Boolean(),
  pack_badge: Type.Optional(OneOf(['belum_terhubung', 'minta_batal'])),
  items: Type.Optional(Type.Array(MarketplaceOrderLine)),
  item_count: Type.Integer(),
  buyer_city: Type.String(),
  buyer_paid_minor: Amount,
  buyer_note: Type.Optional(Type.String()),
  courier: Type.Optional(Type.String()),
  tracking_no: Type.Optional(Type.String()),
  status: Type.Optional(OneOf(['completed', 'cancelled', 'returned'])),
  /** In the section of actions. */
  action: Type.Optional(OneOf(MARKETPLACE_ACTIONS)),
  /** While it isn't written down what came back. */
  return_task: Type.Optional(ReturnTask),
});
export type MarketplaceOrder = Static<typeof MarketplaceOrder>;

export const MARKETPLACE_SECTIONS = ['tindakan', 'dikemas', 'dikirim', 'selesai'] as const;

export const MarketplaceShop = Type.Object({
  id: Id,
  shop_name: Type.String(),
  platform: Platform,
  /** False while its orders don't arrive, such as after its sign-in has run out. */
  is_receiving: Type.Boolean(),
  /** A change that would have emptied many listings at once, and waits for a person's word. */
  mass_zero: Type.Optional(
    Type.Object({
      since: Time,
      listings_to_zero: Type.Integer(),
      listings_linked: Type.Integer(),
      threshold_pct: Type.Integer(),
      items: Type.Array(
        Type.Object({ listing_id: Type.String(), name: Type.String(), title: Type.String(), from: Units }),
      ),
    }),
  ),
});
export type MarketplaceShop = Static<typeof MarketplaceShop>;

/** There isn't as much in stock as the orders need. */
export const StockShort = Type.Object({
  order_ids: Type.Array(IdOf('orders')),
  item_variant_id: IdOf('item_variants'),
  name: Type.String(),
  need: Type.Number(),
  recorded: Type.Number(),
});
export type StockShort = Static<typeof StockShort>;

export const MarketplaceInbox = Type.Object({
  sections: Type.Array(
    Type.Object({ id: OneOf(MARKETPLACE_SECTIONS), orders: Type.Array(MarketplaceOrder) }),
  ),
  shops: Type.Array(MarketplaceShop),
  stock_short: Type.Array(StockShort),
});
export type MarketplaceInbox = Static<typeof MarketplaceInbox>;

export const PickEntry = Type.Object({
  marketplace_order_id: IdOf('marketplace_orders'),
  external_order_no: Type.String(),
  shop_name: Type.String(),
  platform: Platform,
  units: Type.Integer(),
  ship_by_at: Type.Optional(Time),
  late: Type.Boolean(),
  /** It has waited since an earlier day. */
  old: Type.Boolean(),
  buyer_note: Type.Optional(Type.String()),
});
export type PickEntry = Static<typeof PickEntry>;

export const PickLine = Type.Object({
  name: Type.String(),
  sku: Type.Optional(Type.String()),
  /** Whoever takes it notes its serial number. */
  pick_serial: Type.Boolean(),
  location: Type.Optional(Type.String()),
  category: Type.Optional(Type.String()),
  recorded: Nullable(Type.Number()),
  orders: Type.Array(PickEntry),
  /** Their buyers want to cancel: these units stay where they are. */
  cancel_requested: Type.Array(PickEntry),
});
export type PickLine = Static<typeof PickLine>;

export const HeldPickOrder = Type.Object({
  ...PickEntry.properties,
  pack_badge: Type.Optional(OneOf(['belum_terhubung', 'minta_batal'])),
  items: Type.Array(Type.Pick(MarketplaceOrderLine, ['name', 'title', 'quantity'])),
});
export type HeldPickOrder = Static<typeof HeldPickOrder>;

/** What to take from the shelves for the orders that wait. */
export const PickList = Type.Object({
  outlet_name: Type.String(),
  lines: Type.Array(PickLine),
  /** Orders that can't be picked by items; they are listed by themselves. */
  held: Type.Array(HeldPickOrder),
});
export type PickList = Static<typeof PickList>;

export const ReturnOutcome = Type.Object({
  client_event_id: EventId,
  /** By line: what is said now. */
  lines: Type.Record(Id, ReturnedUnits),
  /** Of the claim against the marketplace; may be empty. */
  claim_case_no: Type.String({ maxLength: 100 }),
  /** By line: what had been recorded when this was typed. Anything else there now refuses it. */
  expected_recorded: Type.Record(Id, ReturnedUnits),
});
export type ReturnOutcome = Static<typeof ReturnOutcome>;
