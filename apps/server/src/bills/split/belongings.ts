import type { Db } from '../../core/store/store.ts';
import { type Table, tableNamed } from '../../core/store/table.ts';

/**
 * What becomes of each record that names a bill, when that bill joins another and when it has ended and is opened again, as
 * a new one; a test asks it of every table. "comes": it names the other bill from now on. "moved": so it does, by a function
 * of its own. "copied": the ended bill keeps its own. "found": whoever reads it follows the bill to the other one. "stays":
 * it is about that bill alone. "paid": only bills that are paid have any, and it went back with the money.
 */
const BELONGINGS = {
  'order_items.order_id': ['comes', 'copied'],
  'payments.order_id': ['comes', 'moved'],
  'order_notes.order_id': ['comes', 'copied'],
  'debts.source_order_id': ['comes', 'moved'],
  'service_queue.order_id': ['comes', 'comes'],
  'qris_charges.order_id': ['moved', 'moved'],
  'rental_sessions.order_id': ['moved', 'moved'],
  'rental_players.order_id': ['moved', 'moved'],
  'discount_approvals.order_id': ['moved', 'comes'],
  'orders.split_from': ['moved', 'comes'],
  'orders.merged_into': ['found', 'found'],
  'audit_events.order_id': ['found', 'found'],
  'guest_rounds.order_id': ['found', 'found'],
  'reservations.dp_order_id': ['found', 'found'],
  'payments.ahead_order_id': ['stays', 'stays'],
  'receipt_links.order_id': ['stays', 'stays'],
  'site_requests.order_id': ['stays', 'stays'],
  'discount_codes.order_id': ['stays', 'stays'],
  'customer_displays.order_id': ['stays', 'stays'],
  'service_bookings.order_id': ['paid', 'paid'],
  'service_bookings.dp_order_id': ['paid', 'paid'],
  'refunds.order_id': ['paid', 'paid'],
  'overpaid_bills.order_id': ['paid', 'paid'],
  'vouchers.redeemed_order_id': ['paid', 'paid'],
  'promotion_uses.order_id': ['paid', 'paid'],
  'point_moves.order_id': ['paid', 'paid'],
  'stamp_moves.order_id': ['paid', 'paid'],
  'staff_earnings.order_id': ['paid', 'paid'],
  'debt_payments.order_id': ['paid', 'paid'],
  'memberships.order_id': ['paid', 'paid'],
  'class_payments.order_id': ['paid', 'paid'],
  'course_payments.order_id': ['paid', 'paid'],
  'paket_lots.order_id': ['paid', 'paid'],
  'paket_ledger.order_id': ['paid', 'paid'],
  'paket_matters.order_id': ['paid', 'paid'],
  'paket_matters.charge_order_id': ['paid', 'paid'],
  'paket_flags.order_id': ['paid', 'paid'],
  'rental_kuota_lots.order_id': ['paid', 'paid'],
  'titipan_issues.order_id': ['stays', 'stays'],
  'titipan_estimates.order_id': ['stays', 'stays'],
  'titipan_states.split_root': ['stays', 'stays'],
  'titipan_states.taken_up_as': ['stays', 'stays'],
} as const satisfies Record<string, readonly [joined: End, openedAgain: End]>;

type End = 'comes' | 'moved' | 'copied' | 'found' | 'stays' | 'paid';
type Ends = Record<keyof typeof BELONGINGS, End>;

const endsOf = (column: 0 | 1): Ends =>
  Object.fromEntries(Object.entries(BELONGINGS).map(([name, ends]) => [name, ends[column]])) as Ends;

export const WHEN_JOINED = endsOf(0);
export const WHEN_OPENED_AGAIN = endsOf(1);

type Belonging = Table<{ id: string } & Record<string, string>, 'business'>;

export function bringBelongings(db: Db, source: string, target: string, ends: Ends = WHEN_JOINED): void {
  for (const [name, end] of Object.entries(ends)) {
    if (end !== 'comes') continue;
    const [table, field] = name.split('.') as [string, string];
    const rows = tableNamed(table) as Belonging;
    for (const { id } of db.list(rows, { [field]: source })) db.update(rows, id, { [field]: target });
  }
}
