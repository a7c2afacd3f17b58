import type { VerticalChangeBlocker } from '@meradin/wire/onboarding/verticalChange';
import type { Outlet, Vertical } from '@meradin/wire/outlet/outlets';
import { orders, refunds } from '../bills/rows.ts';
import { devices, users } from '../core/identity.ts';
import { lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { lastHeard } from '../core/tillsHeard.ts';
import { outlets } from '../outlet/outlets.ts';
import { shifts } from '../shift/shiftRows.ts';
import { isFullyRefunded } from '../transactions/refundOf.ts';

/** Why an outlet can't become another kind of business now; without a target, all that may matter. */
export function changeBlockers(db: Db, outlet: Outlet, target?: Vertical): VerticalChangeBlocker[] {
  const blockers: VerticalChangeBlocker[] = [];
  const shift = db.first(shifts, { outlet_id: outlet.id, closed_at: null });
  if (shift) {
    const staff_name = db.find(users, shift.cashier_user_id)?.display_name ?? null;
    const device_name = db.find(devices, shift.device_id)?.form_factor ?? null;
    blockers.push({ code: 'shift_open', staff_name, device_name });
  }
  const count = promisesOf(db, outlet.id);
  if (count > 0) blockers.push({ code: 'has_transactions', count });
  const others = db.list(outlets, { archived_at: null }).filter(({ id }) => id !== outlet.id);
  // Dishes and treatments have no menu in common.
  const mixes = !target || [outlet.vertical, target].includes('service');
  if (others.length > 0 && mixes) {
    blockers.push({ code: 'outlet_vertical_mix_unsupported', other_outlets: others.length });
  }
  return blockers;
}

/** Sales, and whatever customers have paid for or been promised. What was given back was practice. */
const promisesOf = (db: Db, outlet: string): number =>
  db.select<{ n: number }>(
    `SELECT (SELECT COUNT(*) FROM orders WHERE outlet_id = :outlet AND status NOT IN ('voided', 'merged'))
      + (SELECT COUNT(*) FROM service_bookings WHERE outlet_id = :outlet AND status NOT IN ('cancelled', 'no_show'))
      + (SELECT COUNT(*) FROM reservations WHERE outlet_id = :outlet AND status NOT IN ('cancelled', 'no_show'))
      + (SELECT COUNT(*) FROM paket_lots WHERE status NOT IN ('refunded', 'cancelled'))
      + (SELECT COUNT(*) FROM memberships WHERE NOT cancelled)
      + (SELECT COUNT(*) FROM rental_kuota_lots WHERE outlet_id = :outlet AND reversed_at IS NULL) AS n`,
    { outlet },
  )[0]!.n - givenBack(db, outlet);

function givenBack(db: Db, outlet_id: string): number {
  const refunded = `outlet_id = :outlet_id AND status = 'closed' AND id IN (SELECT order_id FROM refunds)`;
  const sales = db.where(orders, refunded, { outlet_id });
  const refundsOf = lookUpBy(db, refunds, 'order_id', sales, ({ id }) => id);
  return sales.filter((sale) => isFullyRefunded(sale, refundsOf(sale.id))).length;
}

/** Those that have said nothing since the server's start, or said that sales wait in their queue. */
export function silentTills(db: Db, tenantId: string, outlet_id: string): number {
  return db
    .list(devices, { outlet_id, device_kind: 'cashier', removed_at: null })
    .filter(({ id }) => (lastHeard(tenantId, id)?.unsent ?? 1) > 0).length;
}
