import { HOLD_LATE_MS, type HoldingReservation, seatOf } from './holds.ts';

type Hours = Pick<HoldingReservation, 'reserved_for' | 'ends_at' | 'block_until'>;

/** A plain reservation says no end: guests stay about two hours. */
export const promisedUntil = ({ reserved_for, ends_at, block_until }: Hours): string =>
  block_until ?? ends_at ?? new Date(Date.parse(reserved_for) + HOLD_LATE_MS).toISOString();

/** Who has a table for some of the same hours. */
export const holderOf = <Row extends HoldingReservation>(
  reservations: readonly Row[],
  wanted: Hours & { id?: string; table_id: string | null },
): Row | undefined =>
  reservations.find(
    (other) =>
      other.id !== wanted.id &&
      (other.status === 'booked' || other.status === 'seated') &&
      seatOf(other) === wanted.table_id &&
      other.reserved_for < promisedUntil(wanted) &&
      wanted.reserved_for < promisedUntil(other),
  );
