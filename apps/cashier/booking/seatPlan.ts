import type { Reservation } from '@meradin/wire/booking/reservations';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { seatReservedBy } from './guestLists';

/** Who is to sit down. */
export type SeatCandidate =
  { kind: 'reservation'; reservation: Reservation } | { kind: 'waitlist'; entry: WaitlistEntry };

export const recordOf = (guest: SeatCandidate) =>
  guest.kind === 'reservation' ? guest.reservation : guest.entry;

export type SeatPickPlan =
  | { kind: 'occupied' }
  /** Somebody else has reserved the table for about now. */
  | { kind: 'ask'; holder: Reservation }
  | { kind: 'go' };

/** What it means when a table is picked for guests. `confirmed`: over the head of whoever has reserved it. */
export function seatPickPlan(
  guest: SeatCandidate,
  place: Pick<BoardTable, 'table' | 'status' | 'bills'>,
  about: { reservations: readonly Reservation[]; now: number; confirmed?: boolean },
): SeatPickPlan {
  if (place.bills.length > 0 || place.status === 'rusak') return { kind: 'occupied' };
  const own = guest.kind === 'reservation' ? guest.reservation.id : null;
  const holder = about.confirmed ? null : seatReservedBy(place.table.id, own, about.reservations, about.now);
  return holder ? { kind: 'ask', holder } : { kind: 'go' };
}
