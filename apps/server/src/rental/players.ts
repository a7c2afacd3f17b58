import { ticketsEnd } from '@meradin/domain/rental/bill/ticketsAt';
import { rentalGraceEndSec } from '@meradin/domain/rental/price/rounding';
import type { RentalSessionRecord } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalPlayer, RentalSession } from '@meradin/wire/rental/rentalSessions';
import type { RentalPlayerRow } from './rows.ts';

/** A player of an open table with the end of what their tickets cover, which pauses move. */
export function playerView(player: RentalPlayerRow, record: RentalSessionRecord): RentalPlayer {
  const { id, label, order_id, status, tickets, left_at, covered_until = null } = player;
  const ticket_end_at = tickets.length > 0 ? ticketsEnd(tickets, record) : covered_until;
  const { roundingMinutes, graceMinutes, otTicketOvertime } = record.terms.ticket ?? {};
  return {
    id,
    label,
    order_id,
    status,
    ticket_count: tickets.length,
    ticket_end_at,
    ring_at:
      ticket_end_at &&
      ticket_end_at + (otTicketOvertime ? rentalGraceEndSec(roundingMinutes, graceMinutes) : 0),
    tickets,
    left_at,
  };
}

/**
 * When the last players had left a table that somebody closes at `told`, maybe only the next morning. Whoever has no ticket
 * has played until then.
 */
export function playedUntil(
  { status, players, record }: Pick<RentalSession, 'status' | 'players'> & { record: RentalSessionRecord },
  told: number,
): number {
  // Time that stands still runs out for nobody.
  if (status === 'paused') return told;
  const ends = players.map(({ status, ticket_end_at, left_at }) =>
    status === 'playing' ? Math.max(ticket_end_at ?? left_at ?? told, left_at ?? 0) : (left_at ?? 0),
  );
  const events = (record.events ?? []).map(({ at }) => at);
  return Math.min(told, Math.max(record.startedAt, ...ends, ...events));
}
