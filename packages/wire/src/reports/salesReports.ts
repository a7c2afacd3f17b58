import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { Amount, IdOf, Money, OneOf, OrNone, Time } from '../fields.ts';

/** A business day of the outlet. */
const Day = Type.String({ format: 'date' });
const Count = Type.Integer({ minimum: 0 });

/** The tables that can be taken away, each as a file of its own. */
export const SALES_TABLES = [
  'summary',
  'transactions',
  'transaction_lines',
  'by_day',
  'top_items',
  'by_category',
  'by_cashier',
  'by_payment_method',
  'by_method_name',
  'mdr',
  'by_hour',
  'by_waitress',
  'by_outlet',
] as const;

export const SalesReportQuery = Type.Object({
  from: Day,
  to: Day,
  /** Of the device. The days are the outlet's all the same. */
  tz_offset_minutes: Type.Optional(Type.Integer({ minimum: -840, maximum: 840 })),
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
  format: Type.Optional(OneOf(['json', 'csv', 'xlsx'])),
  compare: Type.Optional(OneOf(['prev'])),
  projection: Type.Optional(OneOf(SALES_TABLES)),
  /** Of the words in a file. */
  locale: Type.Optional(OneOf(['id-ID', 'en-US', 'zh-CN'])),
});
export type SalesReportQuery = Static<typeof SalesReportQuery>;

export const SalesSummary = Type.Object({
  /** The money that came in within these days, whatever it was for, less what went back. */
  received_minor: Money,
  /** Of it, what members and guests paid for later, less what they got back of that. */
  paid_ahead_minor: Money,
  /** Of it, what came for old debts. */
  debts_paid_minor: Money,
  /** What the guests had to pay, before refunds. */
  gross_sales_minor: Money,
  /** The goods alone: after discounts and refunds, without taxes and charges. */
  net_sales_minor: Money,
  refund_amount_minor: Money,
  /** Kept back because cash can't be paid to the rupiah. Below zero when more was handed out. */
  refund_rounding_minor: Money,
  /** The goods in the refunds. */
  refund_pretax_minor: Money,
  refund_count: Count,
  transactions_count: Count,
  /** A bill that doesn't say how many came is one guest's. */
  guest_count: Count,
  average_ticket_minor: Money,
  items_sold: Type.Number(),
  discount_total_minor: Money,
  void_count: Count,
  /** Less what went back with refunds. */
  tip_total_minor: Money,
  /** The tips in the refunds. */
  refund_tip_minor: Type.Optional(Money),
  delivery_total_minor: Money,
  rounding_total_minor: Money,
  /** Put on customers' accounts, less what refunds took off them. */
  unpaid_minor: Money,
});
export type SalesSummary = Static<typeof SalesSummary>;

/** Of a day, an hour, a person or an outlet. `net_minor` is `gross_minor` less what went back. */
const Takings = { tx_count: Count, gross_minor: Money, refund_minor: Money, net_minor: Money };

/** `received` is the money that came in, less what went back, as in the summary. */
export const DaySales = Type.Object({
  date: Day,
  gross: Money,
  net: Money,
  received: Money,
  tx_count: Count,
});
export type DaySales = Static<typeof DaySales>;

/** In the order of the business day. */
export const HourSales = Type.Object({ hour: Count, gross: Money, received: Money, tx_count: Count });
export type HourSales = Static<typeof HourSales>;

/** 0 is Sunday. */
export const WeekdaySales = Type.Object({ dow: Count, gross: Money, tx_count: Count });
export type WeekdaySales = Static<typeof WeekdaySales>;

const Sold = {
  /** "" without a name. */
  name_id: Type.String(),
  /** Missing for what no catalog has. */
  name_localized: Type.Optional(Names),
  qty_sold: Type.Number(),
  /** Before discounts and refunds. */
  gross_minor: Money,
  net_minor: Money,
};

export const ItemSales = Type.Object({
  item_id: OrNone(IdOf('items')),
  ...Sold,
  refunded_qty: Type.Number(),
});
export type ItemSales = Static<typeof ItemSales>;

export const CategorySales = Type.Object({
  category_id: Type.String(),
  ...Sold,
  /** Copies on the device may be older than it. */
  refunded_qty: Type.Optional(Type.Number()),
});
export type CategorySales = Static<typeof CategorySales>;

export const CashierSales = Type.Object({
  user_id: OrNone(IdOf('users')),
  display_name: Type.String(),
  ...Takings,
});
export type CashierSales = Static<typeof CashierSales>;

export const WaiterSales = Type.Object({
  waiter_qr_id: OrNone(IdOf('qr_codes')),
  waiter_name: Type.String(),
  ...Takings,
});
export type WaiterSales = Static<typeof WaiterSales>;

export const OutletSales = Type.Object({ outlet_id: IdOf('outlets'), name: Type.String(), ...Takings });
export type OutletSales = Static<typeof OutletSales>;

/** A method that the outlet has named itself stands apart from the one that it runs on. */
export const MethodSales = Type.Object({
  method: Type.String(),
  name: Type.Optional(Type.String()),
  count: Count,
  gross_minor: Money,
  refunded_minor: Money,
});
export type MethodSales = Static<typeof MethodSales>;

/** All that came in over one way to pay, less what went back over it. */
export const MethodMoney = Type.Object({
  method: Type.String(),
  name: Type.Optional(Type.String()),
  times: Count,
  amount_minor: Money,
});
export type MethodMoney = Static<typeof MethodMoney>;

/** Less what went back with refunds. */
export const TaxSums = Type.Object({
  ppn_total_minor: Money,
  pb1_total_minor: Money,
  pajak_hiburan_total_minor: Money,
  /** Taxes and service charges in the refunds of these days, off the others here. */
  refunded_total_minor: Money,
  /** Before refunds. */
  service_charge_total_minor: Money,
});
export type TaxSums = Static<typeof TaxSums>;

/** How much of the goods sold has a known cost, without taxes. */
export const SalesCosts = Type.Object({
  costed_revenue_minor: Money,
  uncosted_revenue_minor: Money,
  /** Sold outside the catalog, where no cost can be entered. */
  unlisted_revenue_minor: Type.Optional(Money),
  /** What the former leaves when its cost is paid. */
  gross_profit_minor: Money,
  /** Of that cost, what nobody has a receipt for. */
  estimated_minor: Type.Optional(Money),
});
export type SalesCosts = Static<typeof SalesCosts>;

export const SalesReport = Type.Object({
  summary: SalesSummary,
  /** The same days of an earlier week or month. */
  previous_period: Type.Optional(
    Type.Object({
      from: Day,
      to: Day,
      /** As long as the days asked for aren't over, it ends where they stand now. */
      until: Type.Optional(Time),
      summary: SalesSummary,
      by_day: Type.Array(DaySales),
      /** To its last hour, also beside a day that isn't over: they tell what is still to come. */
      by_hour: Type.Array(HourSales),
    }),
  ),
  by_day: Type.Array(DaySales),
  by_hour: Type.Array(HourSales),
  by_weekday: Type.Array(WeekdaySales),
  top_items: Type.Array(ItemSales),
  by_category: Type.Array(CategorySales),
  by_cashier: Type.Array(CashierSales),
  by_waitress: Type.Array(WaiterSales),
  by_outlet: Type.Array(OutletSales),
  by_payment_method: Type.Array(MethodSales),
  /** The money received by its ways to pay; also balances, deposits and old debts. Copies on a device may be older. */
  money_by_method: Type.Optional(Type.Array(MethodMoney)),
  taxes: TaxSums,
  costs: SalesCosts,
  /** Sold on customers' accounts. */
  credit: Type.Object({ count: Count, gross_minor: Amount }),
});
export type SalesReport = Static<typeof SalesReport>;
