const MINUTE = 60_000;
/** So far ahead a reservation shows at its table, and so long after its time it still counts. */
export const HOLD_AHEAD_MS = 180 * MINUTE;
export const HOLD_LATE_MS = 120 * MINUTE;
/** From so many minutes before on, nobody else is seated there unasked. */
export const WALK_IN_STOP_LEAD_MIN = 30;

/** What the rules read of a reservation. */
export interface HoldingReservation {
  id: string;
  status: string;
  table_id: string | null;
  /** Of a large party: the other tables that are kept for it. */
  more_table_ids?: readonly string[] | null;
  /** Where they sit, when it isn't the table they had booked. */
  seated_table_id: string | null;
  reserved_for: string;
  seated_at?: string | null;
  ends_at?: string | null;
  block_until?: string | null;
  duration_minutes?: number | null;
  contact_name: string;
  party_size: number;
  customer_id: string | null;
}

/** The table that a reservation is about. */
export const seatOf = ({
  seated_table_id,
  table_id,
}: Pick<HoldingReservation, 'seated_table_id' | 'table_id'>) => seated_table_id ?? table_id;

/** All tables of a party. Who sits at one of those that were kept for them has the others, too. */
export function tablesOf({
  table_id,
  seated_table_id,
  more_table_ids,
}: Pick<HoldingReservation, 'table_id' | 'seated_table_id' | 'more_table_ids'>): string[] {
  const kept = [table_id, ...(more_table_ids ?? [])].filter((id) => id !== null);
  if (!seated_table_id || kept.includes(seated_table_id)) return kept;
  return [seated_table_id, ...kept.slice(1)];
}

const isLive = ({ status }: HoldingReservation) => status === 'booked' || status === 'seated';

const timeOf = (iso: string | null | undefined): number => Date.parse(iso ?? '');

export function holdsTableAt(reservation: HoldingReservation, nowMs: number): boolean {
  const { reserved_for, seated_at, status } = reservation;
  // Who came hours before their time sits there all the same.
  const times = status === 'seated' ? [reserved_for, seated_at] : [reserved_for];
  const end = timeOf(reservation.block_until ?? reservation.ends_at);
  return (
    isLive(reservation) &&
    times.some((time) => nowMs - HOLD_LATE_MS <= timeOf(time) && timeOf(time) <= nowMs + HOLD_AHEAD_MS) &&
    (Number.isNaN(end) || end > nowMs)
  );
}

export interface ReservationHold {
  tableId: string;
  state: 'seated' | 'held' | 'upcoming';
  /** Guests without a reservation aren't seated there unasked. */
  stops: boolean;
}

/** `unitIds` are rented by the hour, where the board of rentals stops others by rules of its own. */
export function reservationHold(
  reservation: HoldingReservation,
  nowMs: number,
  unitIds: ReadonlySet<string> = new Set(),
): ReservationHold | null {
  const tableId = seatOf(reservation);
  if (!tableId || !holdsTableAt(reservation, nowMs)) return null;
  const { status, ends_at, block_until, duration_minutes, reserved_for } = reservation;
  if (status === 'seated') return { tableId, state: 'seated', stops: false };
  if (unitIds.has(tableId) || ends_at || block_until || duration_minutes) {
    return { tableId, state: 'held', stops: false };
  }
  const stops = nowMs >= timeOf(reserved_for) - WALK_IN_STOP_LEAD_MIN * MINUTE;
  return { tableId, state: stops ? 'held' : 'upcoming', stops };
}

/** The reservation that concerns a table now or soon. */
export interface TableBooking {
  reservationId: string;
  customerId: string | null;
  /** Of the guest. */
  name: string;
  /** ISO time. */
  reservedFor: string;
  partySize: number;
  seated: boolean;
  state: ReservationHold['state'];
  /** Guests without a reservation can't sit there now. */
  stops: boolean;
}

const RANK = { seated: 0, held: 1, upcoming: 2 };

/** For each table the reservation that matters most: whoever sits there, then who comes first. */
export function tableBookingsFrom(
  reservations: readonly HoldingReservation[],
  nowMs: number,
  unitIds?: ReadonlySet<string>,
): Map<string, TableBooking> {
  const bookings = new Map<string, TableBooking>();
  for (const reservation of reservations) {
    const hold = reservationHold(reservation, nowMs, unitIds);
    const name = reservation.contact_name.trim();
    if (!hold || !name) continue;
    const tables = tablesOf(reservation).filter((tableId) => {
      const known = bookings.get(tableId);
      return (
        !known ||
        RANK[hold.state] < RANK[known.state] ||
        (hold.state === known.state && timeOf(reservation.reserved_for) < timeOf(known.reservedFor))
      );
    });
    const booking = {
      reservationId: reservation.id,
      customerId: reservation.customer_id,
      name,
      reservedFor: reservation.reserved_for,
      partySize: reservation.party_size,
      seated: hold.state === 'seated',
      state: hold.state,
      stops: hold.stops,
    };
    for (const tableId of tables) bookings.set(tableId, booking);
  }
  return bookings;
}

/** Who keeps a table from guests without a reservation; null when nobody does. */
export function walkInStopFor(
  tableId: string,
  reservations: readonly HoldingReservation[],
  nowMs: number,
  unitIds?: ReadonlySet<string>,
): TableBooking | null {
  const booking = tableBookingsFrom(reservations, nowMs, unitIds).get(tableId);
  return booking?.stops ? booking : null;
}
