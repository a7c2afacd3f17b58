import Type, { type Static } from 'typebox';
import { IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** An order of the outlet was made or changed. Its frame is named after the topic. */
export const OrderEvent = Type.Object({
  topic: OneOf(['order.created', 'order.updated']),
  order_id: IdOf('orders'),
  /** Where the change came from, such as "cashier". */
  source: Type.String(),
  table_id: Nullable(IdOf('floor_tables')),
  table_code: Type.Optional(Type.String()),
  order_number: Type.Optional(Type.String()),
  /** It was paid as it was made, and never among the open bills. */
  is_paid: Type.Optional(Type.Boolean()),
  occurred_at: Time,
});
export type OrderEvent = Static<typeof OrderEvent>;

/**
 * What else a till wants to hear about at once. These frames are named "signal". They say that something changed, never
 * what; whoever cares reads it anew.
 */
export const SIGNAL_KINDS = [
  // Of what the whole business shares: its menu and promotions, members, rental prices, and how tills are set up.
  'catalog_changed',
  'customers_changed',
  'members_changed',
  'rental_config_changed',
  'settings_changed',
  // Of one outlet
  'connected',
  'order_changed',
  'booking_changed',
  'kelas_changed',
  'antrian_changed',
  'attendance_changed',
  'marketplace_orders_changed',
  'drawer_changed',
  'qris_to_return_changed',
  'kitchen_overdue',
  'waiter_call',
  'guests_ordered',
  'site_requests_changed',
  'stock_changed',
  'stock_count_changed',
  'tables_changed',
  'rental_board_changed',
  'rental_approvals_changed',
] as const;

export const StreamSignal = Type.Object({
  kind: OneOf(SIGNAL_KINDS),
  /** Of a waiter call: the table, whether it asks for the bill, and when. */
  table_id: Type.Optional(IdOf('floor_tables')),
  table_code: Type.Optional(Type.String()),
  reason: Type.Optional(OneOf(['bill', 'call'])),
  at: Type.Optional(Time),
});
export type StreamSignal = Static<typeof StreamSignal>;

export const OrderStreamQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** Names the running application, which doesn't hear about what it did itself. */
  client_id: Type.Optional(Type.String({ maxLength: 64, names: null })),
});
export type OrderStreamQuery = Static<typeof OrderStreamQuery>;
