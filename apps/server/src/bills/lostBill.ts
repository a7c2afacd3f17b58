import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { devices } from '../core/identity.ts';
import { thenOf } from '../core/then.ts';
import { outlets } from '../outlet/outlets.ts';
import { authorOf } from '../session/approvals.ts';
import { changeOrder } from './announce.ts';
import { NO_FIGURES, nextNumber } from './newOrder.ts';
import { orderItems, orders } from './rows.ts';
import { figuresOfBill } from './workedOut.ts';

interface Told {
  client_event_id: string;
  actor_user_id?: string | null | undefined;
  /** What its lines cost by their prices, where the till says so, or else all that it comes to. */
  lines_gross_minor?: number | undefined;
  total: number;
}

/**
 * Guests have paid a bill that isn't here: it was opened after the copy from which the data was restored. Their money
 * lies in the drawer, so the bill is made anew, under the id by which the tills know it. Nobody knows what was on it.
 * Answers whether it was lost.
 */
export function remakeLostBill(call: BusinessCall, id: string, told: Told): boolean {
  const { db, now, saidAt } = call;
  if (!call.hasHappened || db.find(orders, id)) return false;
  const till = thenOf(db)?.deviceId;
  const outlet = db.find(outlets, db.find(devices, till)?.outlet_id) ?? db.first(outlets, {});
  if (!outlet) return false;
  const order = db.insert(orders, {
    ...NO_FIGURES,
    ...nextNumber(db, outlet.id),
    id,
    outlet_id: outlet.id,
    client_event_id: `lost:${id}`,
    status: 'open',
    source: 'cashier',
    vertical: outlet.vertical,
    customer_id: null,
    table_id: null,
    guest_count: null,
    opened_by_user_id: authorOf(call, told.actor_user_id).id,
    opened_at: saidAt,
    received_at: now,
    terms: {},
  });
  const gross = told.lines_gross_minor ?? told.total;
  const line = db.insert(orderItems, {
    order_id: id,
    name: LOST,
    open_name: LOST,
    is_open_item: true,
    item_id: '',
    quantity: 1,
    unit_price_minor: gross,
    line_subtotal: gross,
    line_total: gross,
    kitchen_state: 'served',
    batch_id: told.client_event_id,
    batch_sent_at: saidAt,
  });
  const { grand_total } = figuresOfBill(db, order);
  // Taxes come on top here.
  if (told.lines_gross_minor === undefined && grand_total > told.total) {
    const net = Math.round((gross * told.total) / grand_total);
    db.update(orderItems, line.id, { unit_price_minor: net, line_subtotal: net, line_total: net });
  }
  recordAudit(db, { event_type: 'paid_lost_bill', order_id: id, actor_user_id: call.user.id });
  changeOrder(call, order);
  return true;
}

/** On the receipt, too. */
const LOST = 'Pesanan yang isinya hilang';
