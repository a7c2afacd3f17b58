import type { NewOrder } from '@meradin/wire/bills/orders';
import type { NewSale } from '@meradin/wire/bills/sales';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import { possibleTime } from '../core/happenedAt.ts';
import type { Db } from '../core/store/store.ts';
import type { NewRow } from '../core/store/table.ts';
import { customers } from '../customers/rows.ts';
import { authorOf } from '../session/approvals.ts';
import { tableOfBill } from '../tables/tables.ts';
import { deliveryOf } from './delivery.ts';
import { type OrderRow, orders } from './rows.ts';

export const NO_FIGURES = {
  subtotal: 0,
  tax_total: 0,
  discount_total: 0,
  service_charge_total: 0,
  tip_amount: 0,
  rounding_adjustment: 0,
  grand_total: 0,
};

/** What only a paid bill has, and none that begins anew. */
export const NEVER_PAID = {
  ...NO_FIGURES,
  taxes_by_code: undefined,
  closed_at: null,
  closed_by_event_id: null,
  cashier_user_id: null,
  sold_shift_id: null,
  device_id: null,
  device_seq: null,
  local_receipt_number: undefined,
  change_kept_minor: undefined,
  offers: undefined,
  promo_totals: undefined,
  earn_rate: undefined,
} satisfies Partial<OrderRow>;

export function nextNumber(db: Db, outlet_id: string): Pick<OrderRow, 'sequence' | 'order_number'> {
  const sequence = (db.first(orders, { outlet_id }, { order: '-sequence' })?.sequence ?? 0) + 1;
  return { sequence, order_number: String(sequence).padStart(4, '0') };
}

/** Makes the bill that a till opens or sells at once. `paid` is what only a paid one has. */
export function insertOrder(
  call: BusinessCall,
  body: NewOrder | NewSale,
  outlet: Outlet,
  paid: Partial<NewRow<OrderRow>> = {},
): OrderRow {
  const { db, now } = call;
  const author = authorOf(call, body.cashier_user_id);
  // A customer who isn't known here is left out, so that the bill doesn't fail for it.
  const customer = db.find(customers, body.customer_id);
  return db.insert(orders, {
    ...NO_FIGURES,
    outlet_id: outlet.id,
    ...nextNumber(db, outlet.id),
    client_event_id: body.client_event_id,
    status: 'open',
    source: 'cashier',
    vertical: body.vertical ?? outlet.vertical,
    fulfillment_type: body.fulfillment_type,
    table_id: tableOfBill(call, body.table_id, outlet.id),
    guest_count: body.guest_count,
    customer_id: customer?.id,
    customer_name: body.customer_name?.trim() || customer?.name,
    sales_platform: body.sales_platform,
    platform_order_ref: body.platform_order_ref,
    platform_app_total_minor: body.platform_app_total_minor,
    opened_by_user_id: author.id,
    opened_as: author.role,
    opened_at: possibleTime(body.client_created_at, now),
    received_at: now,
    kitchen_number: body.kitchen_number,
    terms: {},
    ...(body.fulfillment_type === 'delivery' && deliveryOf(body, undefined)),
    ...paid,
  });
}

/** Tells the till that the bill stands without the customer it named. */
export const droppedCustomer = (body: { customer_id?: string | null }, order: OrderRow) =>
  body.customer_id && !order.customer_id ? { customer_link_dropped: true } : {};
