import type { ZReport } from '@meradin/wire/shift/shiftReports';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { shiftSums } from './shiftFigures.ts';
import { drawerModeOf } from './shiftMoney.ts';
import { type ShiftRow, shifts } from './shiftRows.ts';

/** The shifts that ran beside this one, with the cash that they had moved until it was counted. */
export function shiftsBeside(db: Db, shift: ShiftRow): Pick<ZReport, 'beside'> {
  if (drawerModeOf(shift) === 'none') return {};
  const { id, outlet_id: outlet, opened_at: from, closed_at } = shift;
  const beside = db
    .where(
      shifts,
      `outlet_id = :outlet AND id <> :id AND opened_at < :until AND (closed_at IS NULL OR closed_at > :from)
      ORDER BY opened_at`,
      { outlet, id, from, until: closed_at ?? '9999' },
    )
    .map((other) => ({
      cashier_name: db.find(users, other.cashier_user_id)?.display_name ?? '',
      opened_at: other.opened_at,
      cash_minor: movedBetween(db, other, from, closed_at),
    }))
    .filter(({ cash_minor }) => cash_minor !== 0);
  return beside.length > 0 ? { beside } : {};
}

function movedBetween(db: Db, shift: ShiftRow, from: string, until: string | null): number {
  const end = until && (!shift.closed_at || until < shift.closed_at) ? until : shift.closed_at;
  const before = from > shift.opened_at ? shiftSums(db, shift, from).expected_cash : shift.opening_float;
  return shiftSums(db, shift, end).expected_cash - before;
}
