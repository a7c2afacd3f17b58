import Type, { type Static } from 'typebox';
import { FulfillmentType } from '../bills/bills.ts';
import { Names } from '../catalog/items.ts';
import { Id, IdOf, Money, Nullable, Time } from '../fields.ts';
import { Day } from '../stock/inventory.ts';
import { ItemMarginReport } from './itemMargin.ts';
import { SalesReport, SalesReportQuery } from './salesReports.ts';

const { from, to, outlet_id } = SalesReportQuery.properties;
const { summary, previous_period, by_day, by_hour, top_items, costs } = SalesReport.properties;
const Count = Type.Integer({ minimum: 0 });
const OutletNamed = { outlet_id: IdOf('outlets'), outlet_name: Type.String() };

export const DashboardFiguresQuery = Type.Object({
  from,
  to,
  outlet_id,
  /** Set beside the month before, however few of its days have come. */
  of: Type.Optional(Type.Literal('month')),
});
/** The part of the sales report that owners look at during the day. */
export const DashboardFigures = Type.Object({
  summary,
  previous_period,
  by_day,
  by_hour,
  /** The few that sold best. */
  top_items,
  /** Only for those who may see what things cost. */
  cost_coverage: Type.Optional(ItemMarginReport.properties.cost_coverage),
  /** Of the days of `previous_period`. */
  previous_coverage: Type.Optional(ItemMarginReport.properties.cost_coverage),
  /** `cost_coverage` for tills of before 2026-12-25, which can't do without; all 0 where `cost_coverage` is missing. */
  costs,
});
export type DashboardFigures = Static<typeof DashboardFigures>;

/** Something counted of which little or nothing is left. */
export const StockAlert = Type.Object({
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  item_name: Type.String(),
  name_localized: Type.Optional(Names),
  /** Below zero when more was sold than had been counted. */
  stock: Type.Number(),
  /** Of ingredients, such as "gram". */
  unit: Type.Optional(Type.String()),
  /** For how long it lasts at the pace of the last two weeks; missing where none was sold. */
  days_left: Type.Optional(Type.Number()),
});
export type StockAlert = Static<typeof StockAlert>;

/** What waits at one outlet, or at several together. */
const Waiting = {
  /** Since when each of the bills is open that guests haven't paid yet. */
  open_bills: Type.Array(Time),
  stock: Type.Object({
    negative: Count,
    out: Count,
    low: Count,
    /** The first few, those with the least first. */
    rows: Type.Array(StockAlert),
  }),
  /** Rounds that the kitchen has had for too long, the oldest first. Only kitchens with a display say when one is done. */
  late_rounds: Type.Array(
    Type.Object({ table_code: Nullable(Type.String()), order_number: Type.String(), sent_at: Time }),
  ),
};

export const DashboardAttentionQuery = Type.Object({ outlet_id });
/** How the outlets stand right now. */
export const DashboardAttention = Type.Object({
  ...Waiting,
  /** The same outlet by outlet, where there are several; tills may have stored an answer without it. */
  by_outlet: Type.Optional(Type.Array(Type.Object({ ...OutletNamed, ...Waiting }))),
  /** What guests have here right now, and how long the kitchen takes today. */
  running: Type.Object({
    by_channel: Type.Array(Type.Object({ fulfillment_type: FulfillmentType, count: Count })),
    /** Only kitchens with a display say when something is ready. */
    ready_seconds: Nullable(Type.Number()),
  }),
  /** Shifts that nobody closed at the end of their day. */
  forgotten_shifts: Type.Array(Type.Object({ ...OutletNamed, opened_at: Time, cashier_name: Type.String() })),
  /** The last close of each outlet, if its cash was counted. */
  last_closes: Type.Array(
    Type.Object({
      outlet_id: IdOf('outlets'),
      outlet_name: Type.String(),
      closed_at: Time,
      cashier_name: Type.String(),
      /** Below zero when cash was missing. */
      variance_minor: Money,
      expected_minor: Money,
      counted_minor: Money,
      shift_id: IdOf('shifts'),
      /** On which it was opened, and is found in the history. */
      business_date: Day,
    }),
  ),
  /** Outlets whose last shift ended with cash that nobody has counted, and what the next one began with. */
  uncounted_drawers: Type.Array(
    Type.Object({
      outlet_id: IdOf('outlets'),
      outlet_name: Type.String(),
      closed_at: Time,
      shift_id: IdOf('shifts'),
      business_date: Day,
      expected_minor: Money,
      reopened_minor: Nullable(Money),
    }),
  ),
  /** Who stands at a drawer right now. */
  open_drawers: Type.Array(
    Type.Object({
      id: Id,
      outlet_id: IdOf('outlets'),
      outlet_name: Type.String(),
      cashier_name: Type.String(),
      opened_at: Time,
      /** What should be in it; missing for whoever counts it without knowing. */
      expected_minor: Type.Optional(Money),
    }),
  ),
  /** Outlets where customers get money back that they paid ahead for ordered goods. */
  preorder_returns: Type.Array(Type.Object({ ...OutletNamed, count: Count, amount_minor: Money })),
});
export type DashboardAttention = Static<typeof DashboardAttention>;

/** What somebody at a till has sold. Refunds count with whoever made the sale. */
export const StaffSales = Type.Object({
  user_id: IdOf('users'),
  name: Type.String(),
  orders_count: Count,
  /** What the guests had to pay, less refunds. */
  paid_minor: Money,
  /** Without taxes, after discounts and refunds. */
  net_sales_minor: Money,
  discount_minor: Money,
  refund_count: Count,
  refund_minor: Money,
  /** Of bills that were open for a minute or more: the others were paid at once. */
  serving_seconds: Nullable(Type.Number()),
  /** Within the same days before, up to the same hour. */
  previous_paid_minor: Money,
});
export type StaffSales = Static<typeof StaffSales>;
/** Who sold the most first. */
export const DashboardStaff = Type.Object({ rows: Type.Array(StaffSales) });
export type DashboardStaff = Static<typeof DashboardStaff>;

/** How often an offer was given, and what it took off. */
export const PromotionUse = Type.Object({
  promotion_id: IdOf('promotions'),
  name: Type.String(),
  bills_count: Count,
  discount_minor: Money,
  /** Of all days together, where there is a limit. */
  limit: Type.Optional(Type.Object({ used: Count, of: Count })),
});
export type PromotionUse = Static<typeof PromotionUse>;
export const DashboardPromotions = Type.Object({ rows: Type.Array(PromotionUse) });
export type DashboardPromotions = Static<typeof DashboardPromotions>;
