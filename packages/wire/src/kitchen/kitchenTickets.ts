import Type, { type Static } from 'typebox';
import { FulfillmentType, KitchenState } from '../bills/bills.ts';
import { OrderStatus } from '../bills/orders.ts';
import { Id, Nullable, Time } from '../fields.ts';

export const KitchenTicketQuery = Type.Object({
  outlet_id: Id,
  /** Kitchen states, separated by commas. */
  states: Type.String({ pattern: '^[a-z]+(,[a-z]+)*$' }),
});
export type KitchenTicketQuery = Static<typeof KitchenTicketQuery>;

/** An order's line as the kitchen sees it, whether the guest has paid or not. */
export const KitchenTicketRow = Type.Object({
  /** Of the order's line, by which it is moved. */
  item_id: Id,
  order_id: Id,
  order_number: Type.String(),
  order_status: OrderStatus,
  table_id: Nullable(Id),
  table_code: Nullable(Type.String()),
  fulfillment_type: Type.Optional(FulfillmentType),
  opened_at: Time,
  /** The round that the line was sent in. */
  batch_id: Type.String(),
  sent_at: Time,
  state: KitchenState,
  name: Type.String(),
  /** Decimal text. */
  quantity: Type.String(),
  /** JSON text of the names by locale. */
  variant_name_localized: Type.Optional(Type.String()),
  modifiers: Type.Array(Type.String()),
  note: Type.Optional(Type.String()),
  allergy: Type.Optional(Type.Boolean()),
  kitchen_station: Type.Optional(Type.String()),
  parent_order_item_id: Nullable(Id),
});
export type KitchenTicketRow = Static<typeof KitchenTicketRow>;

export const KitchenTicketList = Type.Object({ tickets: Type.Array(KitchenTicketRow) });
export type KitchenTicketList = Static<typeof KitchenTicketList>;
