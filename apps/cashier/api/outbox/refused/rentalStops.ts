import type { OutboxEntry, RentalStopInClose } from '../queue/entry';

/** Takes stops out of the closes that would settle them with their bill. */
export function withoutStops(
  entries: readonly OutboxEntry[],
  isGone: (stop: RentalStopInClose) => boolean,
): OutboxEntry[] {
  return entries.map((entry) => {
    if (entry.kind !== 'closeAndPay' || !entry.body.rental_stops?.some(isGone)) return entry;
    const staying = entry.body.rental_stops.filter((stop) => !isGone(stop));
    return { ...entry, body: { ...entry.body, rental_stops: staying } };
  });
}
