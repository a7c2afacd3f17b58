import { HOLD_AHEAD_MS, HOLD_LATE_MS, seatOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';

const MINUTE_MS = 60_000;
/** So long before and after their time, guests are simply expected. */
const SEAT_LEAD_MIN = 30;
const SEAT_GRACE_MIN = 30;

export type ReservationPhase = 'future' | 'due' | 'late';

export function reservationPhase(reservedFor: string, now: number): ReservationPhase {
  const at = Date.parse(reservedFor);
  if (at - now > SEAT_LEAD_MIN * MINUTE_MS) return 'future';
  return now - at > SEAT_GRACE_MIN * MINUTE_MS ? 'late' : 'due';
}

const inTime = (a: Reservation, b: Reservation) =>
  (Date.parse(a.reserved_for) || 0) - (Date.parse(b.reserved_for) || 0);

/** Who is still to come, and who sits there; the rest of the day is for looking something up. */
export function sortReservations(rows: readonly Reservation[]) {
  const sorted = [...rows].sort(inTime);
  return {
    expected: sorted.filter(({ status }) => status === 'booked'),
    seated: sorted.filter(({ status }) => status === 'seated'),
    over: sorted.filter(({ status }) => status !== 'booked' && status !== 'seated').reverse(),
  };
}

/** For whom others keep a table now: whoever had it reserved for about this time. */
export function seatReservedBy(
  tableId: string,
  guestReservationId: string | null,
  reservations: readonly Reservation[],
  now: number,
): Reservation | null {
  const distance = ({ reserved_for }: Reservation) => Math.abs(Date.parse(reserved_for) - now);
  const holders = reservations.filter((row) => {
    const at = Date.parse(row.reserved_for);
    const end = Date.parse(row.ends_at ?? '');
    return (
      row.id !== guestReservationId &&
      row.status === 'booked' &&
      seatOf(row) === tableId &&
      now - HOLD_LATE_MS <= at &&
      at <= now + HOLD_AHEAD_MS &&
      !(end <= now)
    );
  });
  return holders.reduce<Reservation | null>(
    (nearest, row) => (nearest && distance(nearest) <= distance(row) ? nearest : row),
    null,
  );
}

/**
 * Where a party could sit at that time: large enough, promised to nobody, the smallest first. What is out of order now
 * comes last: it may be mended by then.
 */
export function tablesFor<T extends { id: string; seats?: number; maintenance_at?: string | null }>(
  tables: readonly T[],
  party: { at: number; size: number; reservationId?: string | null },
  reservations: readonly Reservation[],
): T[] {
  const isPromised = (id: string) =>
    reservations.some(
      (row) =>
        row.id !== party.reservationId &&
        (row.status === 'booked' || row.status === 'seated') &&
        seatOf(row) === id &&
        Math.abs(Date.parse(row.reserved_for) - party.at) < HOLD_LATE_MS,
    );
  const room = ({ seats }: T) => seats ?? 0;
  const isBroken = ({ maintenance_at }: T) => Boolean(maintenance_at);
  return tables
    .filter((table) => !isPromised(table.id) && (!table.seats || table.seats >= party.size))
    .sort((a, b) => Number(isBroken(a)) - Number(isBroken(b)) || room(a) - room(b));
}
