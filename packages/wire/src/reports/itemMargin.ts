import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { IdOf, Money, Nullable, OneOf, OrNone } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

export const ItemMarginQuery = Type.Object({
  from: Day,
  to: Day,
  /** Of the device. The days are the outlet's all the same. */
  tz_offset_minutes: Type.Optional(Type.Integer({ minimum: -840, maximum: 840 })),
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});

/** Without taxes, after discounts and refunds. */
export const ItemMarginRow = Type.Object({
  /** "" for what no menu has. */
  item_variant_id: OrNone(IdOf('item_variants')),
  name: Type.String(),
  name_localized: Type.Optional(Names),
  variant_name: Type.Optional(Names),
  category_name: Type.Optional(Type.String()),
  category_name_localized: Type.Optional(Names),
  qty_sold: Type.Number(),
  qty_refunded: Type.Number(),
  /** Of what is sold by weight: what its quantities are in. */
  weight_unit_label: Type.Optional(Type.String()),
  /** Of the same: how many were weighed and kept, which compares with pieces. */
  times_sold: Type.Optional(Type.Number()),
  revenue_minor: Money,
  /** By receipts. What costs from the menu come to stands apart. */
  cogs_minor: Money,
  estimated_cogs_minor: Money,
  gross_profit_minor: Money,
  /** "partial": not all that it takes has a cost. "none": nothing that costs anything. */
  cogs_status: OneOf(['costed', 'estimated', 'partial', 'uncosted', 'none']),
});
export type ItemMarginRow = Static<typeof ItemMarginRow>;

const Count = Type.Integer({ minimum: 0 });

export const ItemMarginReport = Type.Object({
  from: Day,
  to: Day,
  /** What brought in most first. */
  rows: Type.Array(ItemMarginRow),
  total_revenue_minor: Money,
  total_cogs_minor: Money,
  total_estimated_cogs_minor: Money,
  total_gross_profit_minor: Money,
  net_sales_minor: Money,
  /** Of what has a cost. */
  costed_net_sales_minor: Money,
  costed_gross_profit_minor: Money,
  cost_coverage: Type.Object({
    uncosted_menu_count: Count,
    partial_menu_count: Count,
    estimated_menu_count: Count,
    uncosted_revenue_minor: Money,
    costed_revenue_minor: Money,
    estimated_cogs_minor: Money,
    costed_cogs_minor: Money,
    costed_cogs_estimated_minor: Money,
    hpp_bps: Nullable(Type.Integer()),
    /** Sold outside the catalog, where no cost can be entered. */
    unlisted_revenue_minor: Type.Optional(Money),
  }),
});
export type ItemMarginReport = Static<typeof ItemMarginReport>;
