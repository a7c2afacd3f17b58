import { sha256Hex } from '../../hash/sha256.ts';

/** The same id on every device for the same two texts. */
export function deriveRentalId(first: string, second: string): string {
  const hash = sha256Hex(`rental|${first}|${second}`);
  const part = (from: number, to: number) => hash.slice(from, to);
  return `${part(0, 8)}-${part(8, 12)}-5${part(13, 16)}-8${part(17, 20)}-${part(20, 32)}`;
}

/**
 * Guests who had booked may be seated by two tills at once: that is one start. Whoever left the unit again and came back
 * starts anew.
 */
export function bookedStartIds(reservationId: string, arrivals = 0) {
  const arrival = arrivals > 0 ? `${reservationId}#${arrivals + 1}` : reservationId;
  return {
    sessionId: deriveRentalId(arrival, 'booked-session'),
    clientEventId: deriveRentalId(arrival, 'booked-start'),
  };
}
