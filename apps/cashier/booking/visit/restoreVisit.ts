import { restoreBookingOnline } from '../../api/booking/bookings';
import { newClientEventId } from '../../api/write/clientEventId';

/** One id for one wish, until it has come true. */
const wishes = new Map<string, string>();

/** They come after all, at their hour if nobody else has it. */
export async function restoreVisit(id: string): Promise<void> {
  const client_event_id = wishes.get(id) ?? newClientEventId();
  wishes.set(id, client_event_id);
  await restoreBookingOnline(id, { client_event_id });
  wishes.delete(id);
}
