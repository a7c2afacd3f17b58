import { HOLD_LATE_MS, type HoldingReservation, tablesOf } from './holds.ts';

type Hours = Pick<HoldingReservation, 'reserved_for' | 'ends_at' | 'block_until'>;

/** A plain reservation says no end: guests stay about two hours. */
export const promisedUntil = ({ reserved_for, ends_at, block_until }: Hours): string =>
  block_until ?? ends_at ?? new Date(Date.parse(reserved_for) + HOLD_LATE_MS).toISOString();

/** Who has one of the wanted tables for some of the same hours. */
export const holderOf = <Row extends HoldingReservation>(
  reservations: readonly Row[],
  wanted: Hours & Pick<HoldingReservation, 'table_id' | 'more_table_ids'> & { id?: string },
): Row | undefined => {
  const tables = [wanted.table_id, ...(wanted.more_table_ids ?? [])];
  return reservations.find(
    (other) =>
      other.id !== wanted.id &&
      (other.status === 'booked' || other.status === 'seated') &&
      tablesOf(other).some((id) => tables.includes(id)) &&
      other.reserved_for < promisedUntil(wanted) &&
      wanted.reserved_for < promisedUntil(other),
  );
};
