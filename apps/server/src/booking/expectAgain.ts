import type { BusinessCall } from '../core/call.ts';
import { keepDeposit } from './deposit.ts';
import { type ReservationRow, reservations } from './rows.ts';

/** They have left their unit without having played: they may still come, and what they have paid waits with them. */
export function expectAgain(call: BusinessCall, reservation: ReservationRow): void {
  keepDeposit(call, reservation);
  call.db.update(reservations, reservation.id, {
    status: 'booked',
    seated_table_id: null,
    seated_at: null,
    arrived_session_id: null,
  });
}
