import Type, { type Static } from 'typebox';
import { Id, IdOf, Money, Time } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

/** By how many days it has been owed. */
export const AGES = ['0_30', '31_60', '61_90', '90_plus'] as const;
export type Age = (typeof AGES)[number];

const Buckets = Type.Object({
  bucket_0_30_minor: Money,
  bucket_31_60_minor: Money,
  bucket_61_90_minor: Money,
  bucket_90_plus_minor: Money,
});
const Totals = Type.Object({
  total_0_30_minor: Money,
  total_31_60_minor: Money,
  total_61_90_minor: Money,
  total_90_plus_minor: Money,
});

export const ArAgingRow = Type.Object({
  customer_id: IdOf('customers'),
  customer_name: Type.String(),
  customer_phone: Type.Optional(Type.String()),
  /** Of goods that have left without all of their money, which no member's account knows. `customer_id` is its id, too. */
  sale: Type.Optional(Type.Object({ id: Id, outlet_id: IdOf('outlets'), opened_at: Time })),
  /** Of the oldest bill that isn't paid. */
  oldest_on: Day,
  ...Buckets.properties,
  total_outstanding_minor: Money,
});
export type ArAgingRow = Static<typeof ArAgingRow>;

export const ArAgingReport = Type.Object({
  as_of: Day,
  /** Whoever owes most first. */
  rows: Type.Array(ArAgingRow),
  ...Totals.properties,
  total_outstanding_minor: Money,
});
export type ArAgingReport = Static<typeof ArAgingReport>;

/** Sold on account, without anybody's name. */
export const UnlinkedDebt = Type.Object({
  id: Id,
  order_number: Type.String(),
  outlet_id: IdOf('outlets'),
  opened_at: Time,
  amount_minor: Money,
});
export type UnlinkedDebt = Static<typeof UnlinkedDebt>;
export const UnlinkedDebts = Type.Object({ orders: Type.Array(UnlinkedDebt) });

export const ApAgingRow = Type.Object({
  supplier_id: IdOf('suppliers'),
  supplier_name: Type.String(),
  invoice_count: Type.Integer(),
  /** Of the bill that has to be paid first. */
  next_due: Day,
  ...Buckets.properties,
  total_unpaid_minor: Money,
});
export type ApAgingRow = Static<typeof ApAgingRow>;

export const ApAgingReport = Type.Object({
  as_of: Day,
  /** What is due first first. */
  buckets: Type.Array(ApAgingRow),
  total_invoice_count: Type.Integer(),
  ...Totals.properties,
  total_unpaid_minor: Money,
});
export type ApAgingReport = Static<typeof ApAgingReport>;
