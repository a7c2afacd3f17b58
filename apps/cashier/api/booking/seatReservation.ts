import { gotNoAnswer } from '../http/errors';
import { drain } from '../outbox/drain';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { setReservationStatus } from './reservations';

/** Guests have come and sit at a table, or leave one for another; without a connection the server learns it later. */
export async function seatReservation(
  reservationId: string,
  tableId: string,
  fromTableId?: string,
): Promise<void> {
  const written = newWrite();
  const seat = { seated_table_id: tableId, moved_from: fromTableId };
  try {
    await setReservationStatus(reservationId, 'seated', seat, {}, written.clientEventId);
  } catch (error) {
    if (!gotNoAnswer(error)) throw error;
    await enqueue({ kind: 'reservationSeat', ...written, reservationId, tableId, fromTableId });
    void drain().catch(() => {});
  }
}
