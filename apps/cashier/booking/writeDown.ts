import type { NewReservation, SavedReservation } from '@meradin/wire/booking/reservations';
import { saveBooking } from '../api/booking/paidBookings';
import { changeReservation, createReservation } from '../api/booking/reservations';
import { isRefusal } from '../api/write/refusal';
import type { GuestDraft } from './desk';

/**
 * A reservation as it is typed now. After a lost answer nobody knows whether the server has it as it was typed before:
 * the first try goes out again, and what was typed since follows as a change.
 */
export async function writeDown(
  { id, clientEventId, wasSent = false }: Pick<GuestDraft, 'id' | 'clientEventId' | 'wasSent'>,
  body: NewReservation,
): Promise<SavedReservation> {
  const { client_event_id: _event, outlet_id: _outlet, site_request_id: _site, payment, ...typed } = body;
  // Saying the same again changes nothing, so that it needs no id to be known by.
  if (id && !payment) return changeReservation(id, typed);
  const send = () => (payment ? saveBooking({ clientEventId, id, body }) : createReservation(body));
  if (!wasSent) return send();
  const first = await send().catch((error) => {
    // Nothing came of it, and the refusal may be about what was typed before.
    if (isRefusal(error)) return send();
    throw error;
  });
  return { ...first, ...(await changeReservation(first.id, typed)) };
}
