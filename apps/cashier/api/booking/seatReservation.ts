import type { SettledReservation } from '@meradin/wire/booking/reservations';
import { gotNoAnswer } from '../http/errors';
import { drain } from '../outbox/drain';
import type { EntryOf } from '../outbox/queue/entry';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';
import { taken } from './reservations';

/** Guests have come and sit at a table, or leave one for another; without a connection the server learns it later. */
export async function seatReservation(
  reservationId: string,
  tableId: string,
  fromTableId?: string,
): Promise<void> {
  const entry: EntryOf<'reservationSeat'> = {
    kind: 'reservationSeat',
    ...newWrite(),
    reservationId,
    tableId,
    fromTableId,
  };
  try {
    await taken(sendWrite<SettledReservation>(entry));
  } catch (error) {
    if (!gotNoAnswer(error)) throw error;
    await enqueue(entry);
    void drain().catch(() => {});
  }
}
