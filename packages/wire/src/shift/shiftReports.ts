import Type, { type Static } from 'typebox';
import { FulfillmentType, TaxesByCode } from '../bills/bills.ts';
import { Amount, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { OrderAuditEvent } from '../transactions/orderAudit.ts';
import { ShiftSections } from './shiftSections.ts';

/** Money by the method that it came with, less what went back over it. */
const PaymentBreakdown = Type.Record(Type.String(), Money);

/** A method that the outlet has named itself; its money also counts towards the rail that it uses. */
const CustomMethodSum = Type.Object({
  rail_method: Type.String(),
  name: Type.String(),
  gross_minor: Money,
  count: Type.Integer(),
  refunded_minor: Money,
});

/** What a shift has sold and taken in. */
export const ShiftFigures = Type.Object({
  cashier_name: Type.String(),
  opened_at: Time,
  /** What was sold, before anything was taken off and without taxes. */
  gross_sales: Money,
  discounts: Money,
  refund_pretax: Money,
  net_sales_pretax: Money,
  taxes: Money,
  /** Of those, and of earlier shifts', what went back. Reports that were closed before don't know it. */
  refunded_taxes: Type.Optional(Money),
  refunded_tax_by_code: TaxesByCode,
  /** Without what sales of earlier tills only know the sum of. */
  tax_by_code: TaxesByCode,
  service_charges: Money,
  rounding: Money,
  tips: Money,
  /** Of those, and of earlier shifts', what went back. */
  refunded_tips: Type.Optional(Money),
  delivery_fees: Money,
  /** What the guests paid for it all, less refunds. */
  net_sales: Money,
  payment_breakdown: PaymentBreakdown,
  /** Of these, what came by a QRIS code, though a cashier had seen it come another way: its source is the gateway. */
  aggregator_by_method: Type.Optional(PaymentBreakdown),
  custom_methods: Type.Array(CustomMethodSum),
  /** Why the payments come to more or less than the sales. */
  beside_sales: Type.Optional(
    Type.Object({
      /** Came in for bills that nobody has sold yet, or beyond them. */
      ahead: Money,
      /** Of the sales, what was paid in earlier shifts. */
      used: Money,
      debts: Money,
      /** What goods have left without. */
      unpaid: Type.Optional(Money),
      /** Refunds that were paid out here for another outlet's sales, and there for sales of this one. */
      for_others: Type.Optional(Money),
      by_others: Type.Optional(Money),
    }),
  ),
  opening_float: Amount,
  /** What people put into the drawer and took out of it beside the sales. */
  cash_in: Type.Optional(Money),
  cash_out: Type.Optional(Money),
  /** Of the cash among the payments, what came for no goods, by what it came for. */
  cash_not_sold: Type.Optional(Type.Record(Type.String(), Money)),
  /** Whatever else changes what the drawer should hold, by what it is; below zero what isn't in there. */
  cash_terms: Type.Optional(Type.Record(Type.String(), Money)),
  void_count: Type.Integer(),
  void_amount: Money,
  refund_count: Type.Integer(),
  refund_amount: Money,
  /** Bills that were taken back before anybody paid. */
  voided_unpaid: Type.Optional(Money),
  /** How many sales. */
  tx_count: Type.Optional(Type.Integer()),
  cash_drawer_mode: OneOf(['counted', 'none']),
  ...ShiftSections,
});
export type ShiftFigures = Static<typeof ShiftFigures>;

/**
 * Other shifts that ran at the outlet meanwhile, since a till without a connection had opened one of its own, and what
 * they brought to their drawer by then. Where that was the same drawer, each count found the other's cash as well.
 */
const ShiftsBeside = Type.Array(
  Type.Object({ cashier_name: Type.String(), opened_at: Time, cash_minor: Money }),
);

/** Of the running shift. */
export const XReport = Type.Object({
  ...ShiftFigures.properties,
  cash_sales: Money,
  expected_cash: Money,
  variance_threshold_minor: Type.Optional(Type.Integer()),
  /** The methods that are settled without people, and those whose money doesn't come from elsewhere. */
  noncash_reconcile: Type.Object({ auto: Type.Array(Type.String()), none: Type.Array(Type.String()) }),
  /** Ids of the latest writes that are part of it: a till may still wait for the answer to its own. */
  taken_writes: Type.Optional(Type.Array(Type.String())),
  /** Who came in last at each till of it, where there are several: each may have a drawer of its own. */
  tills: Type.Optional(Type.Array(Type.String())),
  /** What the shift before had left in the drawer: for whoever has counted it, and wonders about the difference. */
  left_before_minor: Type.Optional(Money),
  /** Where all of that was taken over without a count: what the shift before had begun with, which may be all that lay there. */
  last_float_minor: Type.Optional(Money),
  /** What other tills have brought as the floats of their own drawers. */
  other_floats_minor: Type.Optional(Amount),
  /** The server has ended it by itself, and its drawer can still be counted. */
  ended_at: Type.Optional(Time),
  beside: Type.Optional(ShiftsBeside),
});
export type XReport = Static<typeof XReport>;

/** What the till had recorded for a method, and what was found at its source when the shift was closed. */
const NoncashReconciliation = Type.Object({
  method: Type.String(),
  recorded_minor: Money,
  counted_minor: Nullable(Money),
  auto: Type.Boolean(),
});

/** Of a closed shift. */
export const ZReport = Type.Object({
  ...ShiftFigures.properties,
  shift_id: IdOf('shifts'),
  closed_at: Time,
  /** Who counted the drawer; missing when the shift ended by itself. */
  closed_by_name: Type.Optional(Type.String()),
  /** On which it was opened, so that a night belongs to its evening. */
  business_date: Type.Optional(Type.String({ format: 'date' })),
  expected_close: Money,
  closing_count: Amount,
  variance: Money,
  /** What it is since somebody has put right what had moved in its drawer. */
  variance_now: Type.Optional(Money),
  is_end_of_day: Type.Boolean(),
  /** All shifts of a day that had several, with the last one. */
  day: Type.Optional(Type.Object({ shift_count: Type.Integer(), net_sales: Money })),
  cash_count_skipped: Type.Optional(Type.Boolean()),
  cash_count_skipped_with_cash: Type.Optional(Type.Boolean()),
  /** Missing when nobody was asked. */
  noncash_reconciliation: Type.Optional(Type.Array(NoncashReconciliation)),
  /** Its sales that the server only learned of in later shifts, by when those were opened. */
  landed: Type.Optional(Type.Array(Type.Object({ count: Type.Integer(), opened_at: Time }))),
  beside: Type.Optional(ShiftsBeside),
  /** What an owner may want to look into, the latest first. */
  events: Type.Optional(Type.Array(OrderAuditEvent)),
});
export type ZReport = Static<typeof ZReport>;

/** An open bill that the next shift takes over. */
export const BillLeft = Type.Object({
  table_code: Type.Optional(Type.String()),
  fulfillment_type: Type.Optional(FulfillmentType),
  order_number: Type.String(),
  opened_at: Time,
  /** With its taxes and the time played so far, less what was paid ahead. */
  due_minor: Money,
  /** Who still plays on it, and for how long: "Meja 1 1:12". */
  playing: Type.Optional(Type.String()),
});
export type BillLeft = Static<typeof BillLeft>;

/** With what one cashier hands the drawer to the next: as of now, or as it was at the end of the shift. */
export const HandoverReport = Type.Object({
  ...ShiftFigures.properties,
  shift_id: IdOf('shifts'),
  outlet_id: IdOf('outlets'),
  as_of: Time,
  /** Missing while the shift runs. */
  closed_at: Type.Optional(Time),
  handed_by: Type.String(),
  /** Missing until somebody has taken the drawer over. */
  taken_by: Type.Optional(Type.String()),
  /** Who agreed to the difference. */
  approved_by: Type.Optional(Type.String()),
  expected_cash: Money,
  /** Missing when nobody has counted. */
  counted_cash: Type.Optional(Amount),
  next_opening_float: Type.Optional(Amount),
  /** Missing for shifts of which nobody kept it. */
  open_bills: Type.Optional(Type.Array(BillLeft)),
  /** While it runs: who came in last at each till of it, where there are several. */
  tills: Type.Optional(Type.Array(Type.String())),
});
export type HandoverReport = Static<typeof HandoverReport>;
