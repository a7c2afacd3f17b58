import { seatOf } from '@meradin/domain/booking/holds';
import { holderOf } from '@meradin/domain/booking/promised';
import type { BusinessCall } from '../core/call.ts';
import { keepDeposit } from './deposit.ts';
import { bookedHours } from './followGame.ts';
import { type ReservationRow, reservations } from './rows.ts';

/** They have left their unit without having played: they may still come, and what they have paid waits with them. */
export function expectAgain(call: BusinessCall, reservation: ReservationRow): void {
  const { db } = call;
  keepDeposit(call, reservation);
  const { id, outlet_id, status, table_id, ends_at } = reservation;
  const back = { ...reservation, seated_table_id: null, ...bookedHours(db, reservation) };
  // While they played elsewhere, their own may have been promised to others, or a part of its hours.
  const hasKept = status === 'seated' && seatOf(reservation) === table_id && ends_at === back.ends_at;
  const others = hasKept ? [] : db.list(reservations, { outlet_id, status: ['booked', 'seated'] });
  db.update(reservations, id, {
    status: 'booked',
    table_id: holderOf(others, back) ? null : table_id,
    seated_table_id: null,
    seated_at: null,
    arrived_session_id: null,
    ends_at: back.ends_at,
    block_until: back.block_until,
  });
}
