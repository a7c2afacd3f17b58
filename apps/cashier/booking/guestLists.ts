import { HOLD_AHEAD_MS, HOLD_LATE_MS, tablesOf } from '@meradin/domain/booking/holds';
import { holderOf } from '@meradin/domain/booking/promised';
import type { Reservation } from '@meradin/wire/booking/reservations';

import { daysAhead } from './outletDays';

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

/** Those of one hour never change places: a tap would mean somebody else. */
const inTime = (a: Reservation, b: Reservation) =>
  (Date.parse(a.reserved_for) || 0) - (Date.parse(b.reserved_for) || 0) || (a.id < b.id ? -1 : 1);

/** Who is still to come, and who sits there; the rest of the day is for looking something up. */
export function sortReservations(rows: readonly Reservation[]) {
  const sorted = [...rows].sort(inTime);
  return {
    expected: sorted.filter(({ status }) => status === 'booked'),
    seated: sorted.filter(({ status }) => status === 'seated'),
    over: sorted.filter(({ status }) => status !== 'booked' && status !== 'seated').reverse(),
  };
}

/** Who still comes today: the button that leads to them says how many. */
export const expectedToday = (rows: readonly Reservation[], now: number, offsetMin: number): number =>
  rows.filter(
    ({ status, reserved_for }) => status === 'booked' && daysAhead(reserved_for, now, offsetMin) <= 0,
  ).length;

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
      tablesOf(row).includes(tableId) &&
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

/** A promise as it would be, by which others are asked whether they have the place. */
export interface WantedTime {
  at: number;
  reservationId?: string | null;
  /** Of a place that is rented by the hour; others are kept for about two hours. */
  minutes?: number;
}

/** Who has a place for some of the wanted time. */
export function holderAt(tableId: string, wanted: WantedTime, reservations: readonly Reservation[]) {
  const { at, reservationId, minutes } = wanted;
  return holderOf(reservations, {
    ...(reservationId && { id: reservationId }),
    table_id: tableId,
    reserved_for: new Date(at).toISOString(),
    ...(minutes && { ends_at: new Date(at + minutes * MINUTE_MS).toISOString() }),
  });
}

/**
 * Where a party could sit at that time: large enough, promised to nobody, the smallest first. What is out of order now
 * comes last: it may be mended by then.
 */
export function tablesFor<T extends { id: string; seats?: number; maintenance_at?: string | null }>(
  tables: readonly T[],
  party: WantedTime & { size: number },
  reservations: readonly Reservation[],
): T[] {
  const room = ({ seats }: T) => seats ?? 0;
  const isBroken = ({ maintenance_at }: T) => Boolean(maintenance_at);
  return tables
    .filter(
      (table) => !holderAt(table.id, party, reservations) && (!table.seats || table.seats >= party.size),
    )
    .sort((a, b) => Number(isBroken(a)) - Number(isBroken(b)) || room(a) - room(b));
}
