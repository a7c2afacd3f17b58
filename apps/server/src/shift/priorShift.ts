import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PriorClosedShift } from '@meradin/wire/shift/shifts';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import {
  isCounted,
  isStillToCount,
  type ShiftRow,
  shiftDevices,
  shifts,
  tillMovements,
} from './shiftRows.ts';
import { sideBySide } from './sideBySide.ts';

/**
 * The shift that the next one goes on after. One that had no cash says nothing about the drawer, and neither does that of a
 * till that was away with another one.
 */
export function shiftBefore(db: Db, outlet: string, at = '9999'): ShiftRow | undefined {
  const ended = db.where(
    shifts,
    'outlet_id = :outlet AND closed_at IS NOT NULL AND closed_at <= :at ORDER BY closed_at DESC LIMIT 20',
    { outlet, at },
  );
  const ids = ended.map(({ id }) => id);
  const { own, poured } = sideBySide(db, ids, []);
  const here = ended.filter(({ id }) => !own.has(id) && !poured.has(id));
  const hadCash = ({ cash_count_skipped, expected_cash, opening_float }: (typeof ended)[number]) =>
    !cash_count_skipped || expected_cash !== 0 || opening_float !== 0;
  return here.find(hadCash) ?? here[0];
}

/** What a shift had left in its drawer: as it was counted, or as it should be. Null where that may be two drawers. */
export function leftInDrawer(db: Db, shift: ShiftRow): number | null {
  if (hadMoreDrawers(db, shift)) return null;
  return isCounted(shift) ? shift.counted_cash : shift.expected_cash;
}

/** How the outlet's last shift ended. */
export function priorShiftOf(
  db: Db,
  outlet: Outlet,
  isBlindAt: (outlet: Outlet) => boolean,
  now: string,
): PriorClosedShift | null {
  const shift = shiftBefore(db, outlet.id);
  if (!shift) return null;
  const nameOf = (id: string | null) => db.find(users, id)?.display_name || '';
  const in_drawer = leftInDrawer(db, shift);
  const isHidden = !isCounted(shift) && isBlindAt(outlet);
  const counted_cash = shift.counted_cash ?? 0;
  return {
    shift_id: shift.id,
    closed_at: shift.closed_at!,
    cashier_name: nameOf(shift.cashier_user_id),
    closed_by_name: nameOf(shift.closed_by_user_id),
    auto_closed: shift.counted_cash === null,
    ...(isStillToCount(db, shift, now) && { awaits_count: true }),
    opening_float: shift.opening_float,
    counted_cash,
    ...(in_drawer !== null && (isHidden ? { is_hidden: true } : { in_drawer_minor: in_drawer })),
    ...(hadMoreDrawers(db, shift) && { had_more_drawers: true }),
    variance: counted_cash - (shift.expected_cash ?? 0),
    net_sales_pretax: shift.figures?.net_sales_pretax,
    device_count: db.list(shiftDevices, { shift_id: shift.id }).length,
  };
}

/**
 * Two tills had each counted a drawer for it, or for the shift that several had taken over: one and the same, or two. Their sum
 * lies in no single one, and nobody should have to say where the rest of it went. A till that only came with the takeover, such
 * as the phone that counted, has brought none.
 */
export function hadMoreDrawers(db: Db, { id: shift_id }: ShiftRow): boolean {
  const hasOthers = db
    .list(tillMovements, { shift_id })
    .some(({ purpose, voided_at }) => purpose?.kind === 'opening_float' && !voided_at);
  const before = hasOthers ? undefined : db.first(shifts, { handed_to_shift_id: shift_id });
  if (!before) return hasOthers;
  const tills = [before.id, shift_id].map((id) =>
    db.list(shiftDevices, { shift_id: id }).map(({ device_id }) => device_id),
  );
  const wentOn = tills[0]!.filter((device) => tills[1]!.includes(device));
  return wentOn.length > 1 && hadMoreDrawers(db, before);
}
