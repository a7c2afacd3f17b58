import type { Db } from '../../core/store/store.ts';
import { type Table, tableNamed } from '../../core/store/table.ts';

/**
 * What becomes of each record that names a bill when that bill joins another; a test asks it of every table.
 * "comes": it names the other bill from now on. "moved": so it does, by a function of its own. "found": whoever reads it
 * follows the bill to the one that it joined. "stays": it is about that bill alone. "paid": only bills that are paid have any.
 */
export const WHEN_JOINED = {
  'order_items.order_id': 'comes',
  'payments.order_id': 'comes',
  'order_notes.order_id': 'comes',
  'debts.source_order_id': 'comes',
  'service_queue.order_id': 'comes',
  'qris_charges.order_id': 'moved',
  'rental_sessions.order_id': 'moved',
  'rental_players.order_id': 'moved',
  'discount_approvals.order_id': 'moved',
  'orders.split_from': 'moved',
  'orders.merged_into': 'found',
  'audit_events.order_id': 'found',
  'guest_rounds.order_id': 'found',
  'reservations.dp_order_id': 'found',
  'payments.ahead_order_id': 'stays',
  'receipt_links.order_id': 'stays',
  'site_requests.order_id': 'stays',
  'discount_codes.order_id': 'stays',
  'customer_displays.order_id': 'stays',
  'service_bookings.order_id': 'paid',
  'service_bookings.dp_order_id': 'paid',
  'refunds.order_id': 'paid',
  'overpaid_bills.order_id': 'paid',
  'vouchers.redeemed_order_id': 'paid',
  'promotion_uses.order_id': 'paid',
  'point_moves.order_id': 'paid',
  'stamp_moves.order_id': 'paid',
  'staff_earnings.order_id': 'paid',
  'debt_payments.order_id': 'paid',
  'memberships.order_id': 'paid',
  'class_payments.order_id': 'paid',
  'course_payments.order_id': 'paid',
  'paket_lots.order_id': 'paid',
  'paket_ledger.order_id': 'paid',
  'paket_matters.order_id': 'paid',
  'paket_matters.charge_order_id': 'paid',
  'paket_flags.order_id': 'paid',
  'rental_kuota_lots.order_id': 'paid',
  'titipan_issues.order_id': 'stays',
  'titipan_estimates.order_id': 'stays',
  'titipan_states.split_root': 'stays',
  'titipan_states.taken_up_as': 'stays',
} as const satisfies Record<string, 'comes' | 'moved' | 'found' | 'stays' | 'paid'>;

/**
 * The same when a bill that has ended is opened again, as a new one. "copied": the ended bill keeps its own. What was "paid"
 * went back with the money, and is told of the ended bill.
 */
export const WHEN_OPENED_AGAIN = {
  'order_items.order_id': 'copied',
  'payments.order_id': 'moved',
  'order_notes.order_id': 'copied',
  'debts.source_order_id': 'moved',
  'service_queue.order_id': 'comes',
  'qris_charges.order_id': 'moved',
  'rental_sessions.order_id': 'moved',
  'rental_players.order_id': 'moved',
  'discount_approvals.order_id': 'comes',
  'orders.split_from': 'comes',
  'orders.merged_into': 'found',
  'audit_events.order_id': 'found',
  'guest_rounds.order_id': 'found',
  'reservations.dp_order_id': 'found',
  'payments.ahead_order_id': 'stays',
  'receipt_links.order_id': 'stays',
  'site_requests.order_id': 'stays',
  'discount_codes.order_id': 'stays',
  'customer_displays.order_id': 'stays',
  'service_bookings.order_id': 'paid',
  'service_bookings.dp_order_id': 'paid',
  'refunds.order_id': 'paid',
  'overpaid_bills.order_id': 'paid',
  'vouchers.redeemed_order_id': 'paid',
  'promotion_uses.order_id': 'paid',
  'point_moves.order_id': 'paid',
  'stamp_moves.order_id': 'paid',
  'staff_earnings.order_id': 'paid',
  'debt_payments.order_id': 'paid',
  'memberships.order_id': 'paid',
  'class_payments.order_id': 'paid',
  'course_payments.order_id': 'paid',
  'paket_lots.order_id': 'paid',
  'paket_ledger.order_id': 'paid',
  'paket_matters.order_id': 'paid',
  'paket_matters.charge_order_id': 'paid',
  'paket_flags.order_id': 'paid',
  'rental_kuota_lots.order_id': 'paid',
  'titipan_issues.order_id': 'stays',
  'titipan_estimates.order_id': 'stays',
  'titipan_states.split_root': 'stays',
  'titipan_states.taken_up_as': 'stays',
} as const satisfies Record<
  keyof typeof WHEN_JOINED,
  'comes' | 'moved' | 'copied' | 'found' | 'stays' | 'paid'
>;

type Belonging = Table<{ id: string } & Record<string, string>, 'business'>;

export function bringBelongings(
  db: Db,
  source: string,
  target: string,
  ends: typeof WHEN_JOINED | typeof WHEN_OPENED_AGAIN = WHEN_JOINED,
): void {
  for (const [name, end] of Object.entries(ends)) {
    if (end !== 'comes') continue;
    const [table, field] = name.split('.') as [string, string];
    const rows = tableNamed(table) as Belonging;
    for (const { id } of db.list(rows, { [field]: source })) db.update(rows, id, { [field]: target });
  }
}
