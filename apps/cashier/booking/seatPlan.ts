import { holdsTableAt, seatOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { seatReservedBy } from './guestLists';

/** Who is to sit down. */
export type SeatCandidate =
  { kind: 'reservation'; reservation: Reservation } | { kind: 'waitlist'; entry: WaitlistEntry };

export const recordOf = (guest: SeatCandidate) =>
  guest.kind === 'reservation' ? guest.reservation : guest.entry;

export type SeatDoubt = 'reserved' | 'seated' | 'dirty';

export type SeatPickPlan =
  | { kind: 'occupied' }
  /** Others have reserved the table for about now, or sit there and haven't ordered yet; or nobody has cleaned it. */
  | { kind: 'ask'; why: SeatDoubt; holder: Reservation | null }
  | { kind: 'go' };

/** What it means when a table is picked for guests. `confirmed`: over the head of whoever has reserved it. */
export function seatPickPlan(
  guest: SeatCandidate,
  place: Pick<BoardTable, 'table' | 'status' | 'bills'>,
  about: { reservations: readonly Reservation[]; now: number; confirmed?: boolean },
): SeatPickPlan {
  if (place.bills.length > 0 || place.status === 'rusak') return { kind: 'occupied' };
  const { reservations, now, confirmed } = about;
  if (confirmed) return { kind: 'go' };
  const own = guest.kind === 'reservation' ? guest.reservation.id : null;
  const { id: tableId } = place.table;
  const sitting = reservations.find(
    (row) => row.status === 'seated' && row.id !== own && seatOf(row) === tableId && holdsTableAt(row, now),
  );
  if (sitting) return { kind: 'ask', why: 'seated', holder: sitting };
  const holder = seatReservedBy(tableId, own, reservations, now);
  if (holder) return { kind: 'ask', why: 'reserved', holder };
  return place.status === 'dirty' ? { kind: 'ask', why: 'dirty', holder: null } : { kind: 'go' };
}
