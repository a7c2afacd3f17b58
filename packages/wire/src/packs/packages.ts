import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LooseId, Money, Nullable, OneOf, OrNone, Time } from '../fields.ts';
import { BusinessDate } from '../service/serviceStaff.ts';
import { RefundTender } from '../transactions/orderReversals.ts';
import { RecentOrder } from '../transactions/recentOrders.ts';
import { PaketRules } from './paketTerms.ts';

export const LotContent = Type.Object({
  content_item_id: IdOf('items'),
  variant_id: Type.Optional(Nullable(OrNone(IdOf('item_variants')))),
  sessions: Type.Integer(),
  /** Below 0 when two tills without a connection have used the last one. */
  sessions_left: Type.Integer(),
  /** What the sessions that are left were paid with. */
  value_left_minor: Money,
  /** Of the next one. */
  session_value: Money,
});
export type LotContent = Static<typeof LotContent>;

export const LOT_STATES = ['active', 'expired', 'refunded', 'transferred_out', 'cancelled'] as const;

/** Sessions that somebody has paid ahead, and what is left of them. */
export const PaketLot = Type.Object({
  lot_id: IdOf('paket_lots'),
  package_item_id: IdOf('items'),
  package_name: Type.String(),
  customer_id: Nullable(IdOf('customers')),
  customer_name: Type.String(),
  outlet_id: IdOf('outlets'),
  order_id: Nullable(IdOf('orders')),
  kind: OneOf(['purchase', 'opening', 'transfer']),
  status: OneOf([...LOT_STATES]),
  expires_at: Nullable(Time),
  /** The same as a date, by the clock of the outlet that has sold it. Older servers don't say it. */
  last_day: Type.Optional(Nullable(BusinessDate)),
  contents: Type.Array(LotContent),
  addons_charged: Type.Boolean(),
  value_left_minor: Money,
  open_overdraw: Type.Boolean(),
  rules: PaketRules,
  sold_at: Time,
  seq: Type.Integer(),
});
export type PaketLot = Static<typeof PaketLot>;

export const LedgerEntry = Type.Object({
  id: Id,
  lot_id: IdOf('paket_lots'),
  kind: OneOf([
    'purchase',
    'use',
    'reverse',
    'extend',
    'transfer_out',
    'transfer_in',
    'refund',
    'opening',
    'overdraw',
    'cancel',
  ]),
  sessions: Type.Integer(),
  value_minor: Money,
  content_item_id: Nullable(IdOf('items')),
  reason: Type.String(),
  order_number: Type.Optional(Type.String()),
  /** Who got it, or gave it. */
  other_name: Type.Optional(Type.String()),
  at: Time,
});
export type LedgerEntry = Static<typeof LedgerEntry>;

/** How the money for a package goes back: some of it in cash, the rest as it came. */
export const PaketMoneyBack = Type.Object({
  tenders: Type.Array(RefundTender),
  cash_hand_over_minor: Amount,
  cash_rounding_minor: Money,
  /** All of the bill comes back with it, and its voucher can be used again. */
  frees_voucher: Type.Optional(Type.Boolean()),
  /** How the package was paid. */
  bill: Type.Optional(Type.Pick(RecentOrder, ['payments', 'voucher'])),
});
export type PaketMoneyBack = Static<typeof PaketMoneyBack>;

export const CustomerPackages = Type.Object({
  lots: Type.Array(
    Type.Object({
      ...PaketLot.properties,
      /** What goes back if they give it back now, with its tax. Missing where none was bought. */
      refund_minor: Type.Optional(Amount),
      refund_way: Type.Optional(PaketMoneyBack),
    }),
  ),
  /** The last one first. */
  ledger: Type.Array(LedgerEntry),
});
export type CustomerPackages = Static<typeof CustomerPackages>;

export const PackagesQuery = Type.Object({ outlet: IdOf('outlets') });
/** What has changed since the highest `seq` that the till knows. */
export const PackagesSyncQuery = Type.Object({
  outlet: IdOf('outlets'),
  since: Type.Optional(Type.Integer()),
});
export const PackagesSync = Type.Object({ lots: Type.Array(PaketLot), seq: Type.Integer() });
export type PackagesSync = Static<typeof PackagesSync>;

const once = { client_event_id: EventId };
const Reason = Type.String({ minLength: 1, maxLength: 200 });
export const ExtendLot = Type.Object({ ...once, expires_at: Time, reason: Reason });
export const RefundLot = Type.Object({ ...once, device_id: Type.Optional(IdOf('devices')), reason: Reason });
export const TransferLot = Type.Object({ ...once, to_customer_id: IdOf('customers'), reason: Reason });
/** Of one that was brought along by mistake. */
export const RemoveLot = Type.Object(once);
export const OwnLot = Type.Object({ ...once, customer_id: IdOf('customers') });
export const OpeningLot = Type.Object({
  ...once,
  outlet_id: IdOf('outlets'),
  customer_id: IdOf('customers'),
  item_id: IdOf('items'),
  expires_at: Type.Optional(Nullable(Time)),
  contents: Type.Array(
    Type.Object({ item_id: IdOf('items'), sessions_left: Type.Integer({ minimum: 0, maximum: 1000 }) }),
    { minItems: 1, maxItems: 50 },
  ),
});
export type OpeningLot = Static<typeof OpeningLot>;
export const LotAnswer = Type.Object({ lot: PaketLot });
export type LotAnswer = Static<typeof LotAnswer>;
export const LotRefund = Type.Object({
  refund_id: IdOf('refunds'),
  amount: Amount,
  fee_minor: Amount,
  tax_refunded_minor: Amount,
  ...PaketMoneyBack.properties,
  created_at: Time,
});
export type LotRefund = Static<typeof LotRefund>;

/** What the counter has to settle: sessions without an owner, from nowhere, or more than there were. */
export const PaketAttentionItem = Type.Object({
  kind: OneOf(['no_owner', 'lot_unknown', 'overdrawn']),
  ref: LooseId,
  lot_id: Type.Optional(Nullable(IdOf('paket_lots'))),
  item_id: Type.Optional(Nullable(IdOf('items'))),
  order_number: Type.Optional(Type.String()),
  /** Who has used it. */
  customer_id: Type.Optional(Nullable(IdOf('customers'))),
  customer_name: Type.Optional(Type.String()),
});
export type PaketAttentionItem = Static<typeof PaketAttentionItem>;
export const PaketAttention = Type.Object({ items: Type.Array(PaketAttentionItem) });
/** The business lets it go. */
export const ResolveOverdraw = Type.Object({ ...once, reason: Reason });

/** What an office looks into later, of sales that came out of a queue. */
export const PAKET_FLAGS = [
  'paket_use_other_customer',
  'paket_use_out_of_scope',
  'paket_max_per_visit',
  'paket_expired_unapproved',
  'paket_use_priced_ignored',
  'paket_qty_fractional',
  'paket_addon_ignored',
  'paket_addon_mismatch',
] as const;
export type PaketFlag = (typeof PAKET_FLAGS)[number];

const rules = {
  /** No package without somebody whose it is. */
  customer_required: Type.Boolean(),
  reminder_days_before: Type.Integer({ minimum: 0, maximum: 60 }),
};
export const PaketSettings = Type.Object({ outlet_id: IdOf('outlets'), ...rules, version: Type.Integer() });
export type PaketSettings = Static<typeof PaketSettings>;
export const PaketSettingsChange = Type.Object({
  ...Type.Partial(Type.Object(rules)).properties,
  expected_version: Type.Integer(),
});
export type PaketSettingsChange = Static<typeof PaketSettingsChange>;
