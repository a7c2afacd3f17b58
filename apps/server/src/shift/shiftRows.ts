import { Amount, Id, Money, Nullable, Time } from '@meradin/wire/fields';
import { Outlet } from '@meradin/wire/outlet/outlets';
import { BillLeft, ShiftFigures } from '@meradin/wire/shift/shiftReports';
import { CloseShift } from '@meradin/wire/shift/shifts';
import { TillMovement } from '@meradin/wire/shift/tillMovements';
import Type from 'typebox';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';

export const shifts = table(
  'shifts',
  Type.Object({
    id: Id,
    outlet_id: Id,
    device_id: Id,
    cashier_user_id: Id,
    opening_float: Amount,
    opened_at: Time,
    /** As the outlet had it then: changing it at noon must not rewrite a running shift. */
    cash_drawer_mode: Outlet.properties.cash_drawer_mode,

    closed_at: Nullable(Time),
    closed_by_user_id: Nullable(Id),
    approved_by_user_id: Nullable(Id),
    expected_cash: Nullable(Money),
    counted_cash: Nullable(Amount),
    cash_count_skipped: Type.Boolean(),
    denominations: CloseShift.properties.denominations,
    noncash_counts: CloseShift.properties.noncash_counts,
    notes: Type.Optional(Type.String()),
    is_end_of_day: Type.Boolean(),
    /** As they were when it was closed. */
    figures: Type.Optional(ShiftFigures),
    bills_left: Type.Optional(Type.Array(BillLeft)),
    /** The shift of whoever took the drawer over. */
    handed_to_shift_id: Nullable(Id),
  }),
  { indexes: [['outlet_id', 'closed_at']] },
);
export type ShiftRow = RowOf<typeof shifts>;

/** The tills that work on a shift, beginning with the one that opened it. */
export const shiftDevices = table(
  'shift_devices',
  Type.Object({ id: Id, shift_id: Id, device_id: Id, joined_at: Time }),
  { indexes: [['shift_id'], ['device_id']] },
);

export const tillMovements = table('till_movements', TillMovement, { indexes: [['shift_id']] });

/** An outlet has one drawer, and so one open shift at most. */
export const openShiftAt = (db: Db, outletId: string): ShiftRow | undefined =>
  db.first(shifts, { outlet_id: outletId, closed_at: null });

export const lastClosedShiftAt = (db: Db, outlet: string): ShiftRow | undefined =>
  db.where(shifts, 'outlet_id = :outlet AND closed_at IS NOT NULL ORDER BY closed_at DESC LIMIT 1', {
    outlet,
  })[0];

/** The shift as long as money can still be booked into it. */
export function openShift(db: Db, id: string): ShiftRow {
  const shift = db.find(shifts, id) ?? refuse(404, 'shift_not_found');
  return shift.closed_at ? refuse(409, 'shift_already_closed') : shift;
}

/** Money always belongs to an open shift: sales that come late go into the one that runs by then. */
export function shiftToBook(db: Db, outletId: string, waits = false): ShiftRow {
  const shift = openShiftAt(db, outletId);
  if (shift) return shift;
  return waits ? refuse(409, 'no_open_shift_to_settle') : refuse(422, 'sale_needs_open_shift');
}
