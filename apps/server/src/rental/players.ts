import { type RentalTicketResult, rentalTicketPrice } from '@meradin/domain/rental/bill/ticketPrice';
import { inTimeOrder, pauseIntervals } from '@meradin/domain/rental/price/pauses';
import { rentalGraceEndSec } from '@meradin/domain/rental/price/rounding';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import type { RentalSessionRecord } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalPlayer } from '@meradin/wire/rental/rentalSessions';
import type { RentalPlayerRow } from './rows.ts';

/** A player of an open table with the end of what their tickets cover, which pauses move. */
export function playerView(player: RentalPlayerRow, record: RentalSessionRecord): RentalPlayer {
  const { id, label, order_id, status, tickets, left_at } = player;
  const ticket_end_at = tickets.length > 0 ? coverageEnd(tickets, record) : null;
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

const coverageEnd = (tickets: RentalPlayer['tickets'], record: RentalSessionRecord): number => {
  const last = Math.max(record.startedAt, ...tickets.map(({ sold_at }) => sold_at), ...eventTimes(record));
  return ticketsAt(tickets, record, last).coverageEnd;
};

/** What a player's tickets cost at a second; with `overtime` also what they have played past them. */
export function ticketsAt(
  tickets: RentalPlayer['tickets'],
  record: RentalSessionRecord,
  until: number,
  overtime = false,
): RentalTicketResult {
  const { events = [] } = rentalSessionInput(record, until, true);
  const { pauses } = pauseIntervals({ until }, inTimeOrder(events));
  const { roundingMinutes = 1, graceMinutes = 0, otTicketOvertime = false } = record.terms.ticket ?? {};
  return rentalTicketPrice({
    tickets: tickets.map(({ sold_at, price, duration_min }) => ({
      soldAt: sold_at,
      price,
      durationMin: duration_min,
    })),
    pauses: pauses.map(([from, to]) => ({ from, to })),
    until,
    live: false,
    otTicketOvertime: overtime && otTicketOvertime,
    roundingMinutes,
    graceMinutes,
    pajakHiburanBp: record.snapshot.pajakHiburanBp,
    pricesIncludeTax: record.snapshot.pricesIncludeTax,
  });
}

const eventTimes = ({ events = [] }: RentalSessionRecord) => events.map(({ at }) => at);
