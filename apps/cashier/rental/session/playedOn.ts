import { ticketsLeft } from '@meradin/domain/rental/bill/ticketsAt';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { overtimeOf, ticketEndOf } from './openTable';
import { rentalNow } from './rentalStore';
import { hasPaidTime } from './rentalWrites';

/** Whoever buys the next ticket when the alarm rings isn't asked about the way to the counter. */
const ASKED_AFTER_MIN = 10;

/**
 * How long ago a ticket ran out that its player had paid ahead. They may have gone home and come back, or have played all
 * the time, which they would owe. Null where nothing is owed either way, or where they have bought something since.
 */
export function minutesSincePaid(session: RentalSession, player: OpenTablePlayer): number | null {
  const now = rentalNow(session.outlet_id);
  const end = ticketEndOf(session, player, now);
  const { tickets = [], left_at } = player;
  if (end === null || left_at || !hasPaidTime(session, player)) return null;
  const minutes = Math.floor((now - end) / 60);
  if (minutes < ASKED_AFTER_MIN) return null;
  const last = [...ticketsLeft(tickets, session.record, now, true)];
  return overtimeOf(session, { ...player, tickets: last }, now).minutes > 0 ? minutes : null;
}
