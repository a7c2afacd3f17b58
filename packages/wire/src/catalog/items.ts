import { ALL_OUTLET_CHANNELS } from '@meradin/domain/catalog/offered';
import { RECIPE_QTY_BASES } from '@meradin/domain/costing/serviceRecipe';
import { SALES_PLATFORMS } from '@meradin/domain/outlet/salesPlatforms';
import Type, { type Static } from 'typebox';
import { Amount, Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { MemberPlan } from '../membership/memberPlan.ts';
import { PaketTerms } from '../packs/paketTerms.ts';
import { BundleSlot } from './bundleSlots.ts';
import { DualUnit } from './dualUnit.ts';

/** Names by locale, such as "id-ID". */
export const Names = Type.Record(Type.String(), Type.String());
export type Names = Static<typeof Names>;

const Flag = Type.Optional(Type.Boolean());
const Text = Type.Optional(Type.String());
const Texts = Type.Optional(Type.Array(Type.String()));
const Count = Type.Optional(Type.Integer({ minimum: 0 }));
/** A decimal number as text, since its digits must survive. */
const Decimal = Type.Optional(Type.String({ pattern: '^-?\\d+(\\.\\d+)?$' }));

/** The cost in millionths, for a gram that costs less than a rupiah. It counts while it rounds to the whole one. */
const CostMicros = Type.Optional(Type.Integer({ minimum: 0 }));

/** Where a price may differ. */
export const PRICE_CHANNELS = [
  'dine_in',
  'takeaway',
  'delivery',
  'qr_menu',
  ...SALES_PLATFORMS,
  'wholesale',
] as const;

/** Where a price for several may differ. A delivery takes that of the place itself. */
const QTY_PRICE_CHANNELS = ['dine_in', 'takeaway', 'wholesale', 'qr_menu', ...SALES_PLATFORMS] as const;

export const ChannelPrice = Type.Object({
  id: Id,
  channel: OneOf([...PRICE_CHANNELS]),
  /** Missing: for the whole item. */
  variant_id: Type.Optional(Nullable(IdOf('item_variants'))),
  is_active: Type.Boolean({ default: true }),
  /** Which of the three below counts. */
  mode: OneOf(['fixed', 'markup_pct', 'markup_minor']),
  price_minor: Type.Optional(Nullable(Amount)),
  markup_pct: Type.Optional(Nullable(Type.String())),
  markup_minor: Type.Optional(Nullable(Money)),
});
export type ChannelPrice = Static<typeof ChannelPrice>;

/** From `min_qty` on, each one costs this. */
export const QtyPriceTier = Type.Object({
  id: Id,
  item_variant_id: IdOf('item_variants'),
  /** Missing: for every channel. */
  channel: Type.Optional(Nullable(OneOf([...QTY_PRICE_CHANNELS]))),
  min_qty: Type.Integer({ minimum: 1 }),
  unit_price_minor: Amount,
  is_active: Type.Boolean({ default: true }),
});
export type QtyPriceTier = Static<typeof QtyPriceTier>;

/** Whether an outlet offers the item on a channel; a missing row means that it does. */
export const OutletChannel = Type.Object({
  outlet_id: IdOf('outlets'),
  channel: OneOf(ALL_OUTLET_CHANNELS),
  is_active: Type.Boolean(),
});
export type OutletChannel = Static<typeof OutletChannel>;

/** A size of an item. Every item has at least one. */
export const ItemVariant = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  name_localized: Type.Optional(Names),
  /** Such as { "Warna": "Merah" }. */
  attributes: Type.Optional(Type.Record(Type.String(), Type.String())),
  sku: Text,
  barcode: Text,
  unit_price_minor: Money,
  unit_cost_minor: Type.Optional(Amount),
  unit_cost_micros: CostMicros,
  cost_hidden: Flag,
  tax_inclusive: Flag,
  min_order_qty: Count,
  /** Its own, where it doesn't follow the item. */
  duration_minutes: Count,
  archived_at: Type.Optional(Time),
});
export type ItemVariant = Static<typeof ItemVariant>;

export const Modifier = Type.Object({
  id: Id,
  name_localized: Names,
  price_delta_minor: Money,
  display_order: Type.Integer(),
  /** Other prices for single sizes, by the id of the size. */
  size_overrides: Type.Optional(Type.Record(Type.String(), Money)),
  /** Of work that it makes faster: how long that takes then. 0 for the item's own time. */
  turnaround_minutes: Type.Optional(Type.Integer({ minimum: 0, maximum: 525_600 })),
});
export type Modifier = Static<typeof Modifier>;

/** Choices that come with an item, such as the sugar of a coffee. */
export const ModifierGroup = Type.Object({
  id: Id,
  name_localized: Names,
  is_required: Type.Boolean(),
  selection_min: Type.Integer({ minimum: 0 }),
  selection_max: Type.Integer({ minimum: 1 }),
  /** An option may be taken more than once. */
  allow_quantity: Flag,
  display_order: Type.Integer(),
  modifiers: Type.Array(Modifier),
});
export type ModifierGroup = Static<typeof ModifierGroup>;

/** Monday first, each day in two-hour slots from 07:00 to 23:00. */
export const AvailabilitySchedule = Type.Array(Type.Array(Type.Boolean(), { maxItems: 8 }), { maxItems: 7 });
export type AvailabilitySchedule = Static<typeof AvailabilitySchedule>;

/** Selling hours of a weekday, 0 being Sunday; an end before the start lies past midnight. */
export const AvailabilityWindow = Type.Object({
  day_of_week: Type.Integer({ minimum: 0, maximum: 6 }),
  starts_at: Type.String(),
  ends_at: Type.String(),
});
export type AvailabilityWindow = Static<typeof AvailabilityWindow>;

/** A stretch of dates. An item that has any is sold within them only. */
export const SellingPeriod = Type.Object({
  id: Id,
  label: Type.String(),
  starts_at: Type.String(),
  ends_at: Type.String(),
});
export type SellingPeriod = Static<typeof SellingPeriod>;

/** What a person decides about an item. */
export const itemFields = {
  name_localized: Names,
  description_localized: Type.Optional(Names),
  subtitle_localized: Type.Optional(Names),
  /** "menu_item", "good", "weight", "service", "bundle", "paket", "member", and whatever comes later. */
  kind: Type.String({ minLength: 1, maxLength: 40 }),
  category_id: Type.Optional(IdOf('categories')),
  sku: Text,
  barcode: Text,

  unit_price_minor: Money,
  unit_cost_minor: Type.Optional(Amount),
  unit_cost_micros: CostMicros,
  wholesale_price_minor: Type.Optional(Amount),
  price_is_minimum: Flag,
  price_basis: Type.Optional(OneOf(['unit', 'per_kg'])),
  min_charge_grams: Count,
  min_charge_scope: Type.Optional(OneOf(['nota', 'bag'])),
  turnaround_minutes: Count,

  /** Missing: as the business does it. */
  tax_inclusive_override: Flag,
  apply_ppn: Flag,
  apply_pb1: Flag,
  apply_ppn_bm: Flag,
  apply_service_charge: Flag,
  revenue_class: Type.Optional(OneOf(['goods', 'service'])),

  /** Ingredients and what is switched off are not. */
  is_sellable: Type.Boolean({ default: true }),
  is_inventory_tracked: Type.Boolean({ default: false }),
  /** Whether a sale takes what its recipe says, or one that was made before. Missing: the latter where it is counted. */
  stock_mode: Type.Optional(OneOf(['made_to_order', 'from_stock'])),
  /** Of a service: what the amounts in its recipe are for. Missing: a kilogram, where it is weighed. */
  recipe_qty_basis: Type.Optional(OneOf([...RECIPE_QTY_BASES])),
  tracks_batches: Flag,
  tracks_serials: Flag,
  reorder_threshold: Type.Optional(Type.Number()),
  base_unit_label: Text,
  alt_units: Type.Optional(Type.Array(Type.Object({ label: Type.String(), factor: Type.Number() }))),
  min_order_qty: Count,
  weight_unit_label: Text,
  weight_step_qty: Decimal,
  /** Counted in pieces too, beside its weight. */
  dual_unit: Type.Optional(DualUnit),

  halal_status: Type.Optional(
    OneOf(['unspecified', 'certified', 'self_declared_halal', 'contains_non_halal']),
  ),
  contains_pork: Flag,
  contains_alcohol: Flag,
  is_signature: Flag,
  allergens: Texts,
  tags: Texts,
  kitchen_station: Text,
  prep_time_seconds: Count,
  /** Customers are offered to order it ahead, and it comes after so many days; without them after those of the outlet. */
  preorder_enabled: Flag,
  preorder_lead_days: Type.Optional(Type.Integer({ minimum: 1, maximum: 365 })),

  bookable: Flag,
  duration_minutes: Count,
  buffer_minutes: Count,
  booking_dp_mode: Text,
  booking_dp_value: Count,
  /** "none" marks an extra charge that nobody performs. */
  staff_mode: Text,
  /** Of the kinds "member" and "paket": what somebody has bought ahead with it. */
  member: Type.Optional(MemberPlan),
  paket: Type.Optional(PaketTerms),
};

export const OutletTempOut = Type.Object({
  outlet_id: IdOf('outlets'),
  temp_out_until: Time,
  temp_out_reason: Text,
});

/** Something that the business sells or keeps in stock. */
export const CatalogItem = Type.Object({
  id: Id,
  ...itemFields,
  cost_hidden: Flag,
  tax_inclusive: Flag,
  /** Nobody chose its own rule: it kept that of the business when this one changed. */
  keeps_tax_rule: Flag,
  revenue_class_resolved: Type.Optional(OneOf(['goods', 'service'])),

  image_url: Text,
  image_thumb_url: Text,
  /** The two colours behind a cut-out picture, from the upper left to the lower right. */
  image_ground: Type.Optional(Type.Tuple([Type.String(), Type.String()])),

  /** The only size of an item without sizes. */
  sole_variant_id: Type.Optional(IdOf('item_variants')),
  variant_count: Count,
  variants: Type.Optional(Type.Array(ItemVariant)),
  modifier_groups: Type.Optional(Type.Array(ModifierGroup)),
  channel_prices: Type.Array(ChannelPrice),
  qty_price_tiers: Type.Array(QtyPriceTier),
  outlet_channels: Type.Optional(Type.Array(OutletChannel)),
  /** What a guest chooses with a package. Till and server leave out what is no longer sold. */
  bundle_slots: Type.Optional(Type.Array(BundleSlot)),

  /** Sold out for now, until this instant, wherever the business sells. */
  temp_out_until: Type.Optional(Time),
  temp_out_reason: Text,
  /** Where it is sold out in some outlets only. */
  outlet_temp_outs: Type.Optional(Type.Array(OutletTempOut)),
  /** Missing when it is sold at all hours. */
  availability_schedule: Type.Optional(AvailabilitySchedule),
  availability_windows: Type.Optional(Type.Array(AvailabilityWindow)),
  availability_periods: Type.Optional(Type.Array(SellingPeriod)),
  archived_at: Type.Optional(Time),
  updated_at: Time,
});
export type CatalogItem = Static<typeof CatalogItem>;

export const CatalogItemQuery = Type.Object({
  /** The `cursor` of an earlier answer. */
  changed_since: Type.Optional(Type.String()),
});
export const CatalogItemList = Type.Object({
  items: Type.Array(CatalogItem),
  /** Only what has changed since the cursor that was asked with; otherwise everything. */
  is_partial: Type.Boolean(),
  cursor: Type.String(),
  /** How many items the business has, archived ones included. */
  total: Type.Integer(),
});
export type CatalogItemList = Static<typeof CatalogItemList>;
