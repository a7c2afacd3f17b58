import Type, { type Static } from 'typebox';
import { FulfillmentType, KitchenState, PlatformOrder } from '../bills/bills.ts';
import { OrderStatus } from '../bills/orders.ts';
import { Names } from '../catalog/items.ts';
import { IdOf, Nullable, OneOf, Time } from '../fields.ts';

export const KitchenTicketQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** Kitchen states, separated by commas. */
  states: Type.String({ pattern: '^[a-z]+(,[a-z]+)*$' }),
  /** Asks also for what was taken back a moment ago. */
  include_voided: Type.Optional(OneOf(['1'])),
});
export type KitchenTicketQuery = Static<typeof KitchenTicketQuery>;

/** An order's line as the kitchen sees it, whether the guest has paid or not. */
export const KitchenTicketRow = Type.Object({
  /** Of the order's line, by which it is moved. */
  item_id: IdOf('order_items'),
  /** The line that it was before its bill was opened again. */
  copy_of: Type.Optional(IdOf('order_items')),
  order_id: IdOf('orders'),
  /** Of a guest's own part: the order that it was taken off, with which it is cooked. */
  split_from: Type.Optional(IdOf('orders')),
  order_number: Type.String(),
  order_status: OrderStatus,
  table_id: Nullable(IdOf('floor_tables')),
  table_code: Nullable(Type.String()),
  fulfillment_type: Type.Optional(FulfillmentType),
  /** Who is called when it is ready. */
  customer_name: Type.Optional(Type.String()),
  sales_platform: PlatformOrder.sales_platform,
  platform_order_ref: PlatformOrder.platform_order_ref,
  opened_at: Time,
  /** The hour at which it is fetched, where somebody has chosen one. */
  wanted_at: Type.Optional(Time),
  closed_at: Nullable(Time),
  /** The round that the line was sent in. */
  batch_id: Type.String(),
  sent_at: Time,
  /** The kitchen has had something for these guests before. */
  is_add_on: Type.Optional(Type.Boolean()),
  /** A till without a connection has printed it, or had it told by word: it may be cooked already. */
  on_paper: Type.Optional(Type.Boolean()),
  state: KitchenState,
  state_changed_at: Time,
  name: Type.String(),
  /** As on the menu. */
  name_localized: Type.Optional(Names),
  /** Decimal text. */
  quantity: Type.String(),
  /** Of what is sold by weight. */
  weight_unit_label: Type.Optional(Type.String()),
  /** JSON text of the names by locale. */
  variant_name_localized: Type.Optional(Type.String()),
  modifiers: Type.Array(Type.String()),
  /** The same with the question that each answers, and both as on the menu. */
  modifier_lines: Type.Optional(
    Type.Array(
      Type.Object({
        group: Type.String(),
        name: Type.String(),
        times: Type.Optional(Type.Number()),
        group_localized: Type.Optional(Names),
        name_localized: Type.Optional(Names),
      }),
    ),
  ),
  note: Type.Optional(Type.String()),
  allergy: Type.Boolean(),
  /** Missing for the main kitchen. */
  kitchen_station: Type.Optional(Type.String()),
  parent_order_item_id: Nullable(IdOf('order_items')),
  parent_bundle_name: Type.Optional(Type.String()),
  parent_bundle_localized: Type.Optional(Names),
  category_id: Type.Optional(IdOf('categories')),
  category_name_localized: Type.Optional(Names),
  category_order: Type.Optional(Type.Integer()),
});
export type KitchenTicketRow = Static<typeof KitchenTicketRow>;

/** A line that the kitchen had when it was cancelled, by itself or with its bill. */
export const VoidedKitchenRow = Type.Object({
  ...KitchenTicketRow.properties,
  voided_at: Time,
  reason: Type.Optional(Type.String()),
  /** Other dishes of the order still stand: only this one was cancelled. */
  order_stands: Type.Optional(Type.Boolean()),
});
export type VoidedKitchenRow = Static<typeof VoidedKitchenRow>;

export const KitchenTicketList = Type.Object({
  tickets: Type.Array(KitchenTicketRow),
  voided: Type.Optional(Type.Array(VoidedKitchenRow)),
});
export type KitchenTicketList = Static<typeof KitchenTicketList>;
