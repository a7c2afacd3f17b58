import type { RentalStopInClose } from '@meradin/wire/rental/rentalSessions';
import type { OutboxEntry } from '../queue/entry';

/** Takes stops out of the closes that would settle them with their bill. */
export function withoutStops(
  entries: readonly OutboxEntry[],
  isGone: (stop: Pick<RentalStopInClose, 'client_event_id' | 'session_id'>) => boolean,
): OutboxEntry[] {
  return entries.map((entry) => {
    if (entry.kind !== 'closeAndPay' || !entry.body.rental_stops?.some(isGone)) return entry;
    const staying = entry.body.rental_stops.filter((stop) => !isGone(stop));
    return { ...entry, body: { ...entry.body, rental_stops: staying } };
  });
}
