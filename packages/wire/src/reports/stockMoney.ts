import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { IdOf, Money, Nullable } from '../fields.ts';

const Count = Type.Integer({ minimum: 0 });

export const InventoryValuationQuery = Type.Object({ outlet_id: Type.Optional(IdOf('outlets')) });
/** What the goods on the shelves of an outlet have cost, or of all outlets together. */
export const InventoryValuation = Type.Object({
  /** What is worth most first. */
  categories: Type.Array(
    Type.Object({
      /** Missing for goods without a category. */
      name_localized: Type.Optional(Names),
      value_minor: Money,
    }),
  ),
  total_value_minor: Money,
  costed_sku_count: Count,
  uncosted_sku_count: Count,
});
export type InventoryValuation = Static<typeof InventoryValuation>;

export const DeadStockQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  min_idle_days: Type.Optional(Type.Integer({ minimum: 1, maximum: 3650 })),
  /** All of them when missing. */
  limit: Type.Optional(Type.Integer({ minimum: 1 })),
});
export const DeadStockRow = Type.Object({
  item_variant_id: IdOf('item_variants'),
  item_name: Type.String(),
  name_localized: Names,
  variant_name: Type.Optional(Names),
  sku: Type.String(),
  on_hand: Type.Number(),
  unit: Type.String(),
  /** Since the last sale, or else since the first of them came. */
  idle_days: Count,
  /** Null for what has never been sold. */
  days_since_last_sale: Nullable(Count),
  /** Null where nobody knows what one cost. */
  tied_up_value_minor: Nullable(Money),
});
export type DeadStockRow = Static<typeof DeadStockRow>;
/** What lies on the shelves and doesn't sell. */
export const DeadStock = Type.Object({
  /** What ties up most first, and last what has no cost. */
  rows: Type.Array(DeadStockRow),
  tied_up_value_minor: Money,
  count: Count,
  uncosted_count: Count,
});
export type DeadStock = Static<typeof DeadStock>;
