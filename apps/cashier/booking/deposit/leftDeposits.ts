import type { Reservation } from '@meradin/wire/booking/reservations';
import { daysAhead } from '../outletDays';

/** Money of guests whose visit is over, or whose day is, and nobody has said whether they came. */
export const leftDeposits = (rows: readonly Reservation[], now: number, offsetMin: number): Reservation[] =>
  rows.filter(
    ({ dp_waits, status, reserved_for }) =>
      dp_waits && status !== 'seated' && (status !== 'booked' || daysAhead(reserved_for, now, offsetMin) < 0),
  );
