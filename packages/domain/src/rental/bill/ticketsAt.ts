import { inTimeOrder, pauseIntervals } from '../price/pauses.ts';
import { recordUntil, rentalSessionInput } from '../session/sessionInput.ts';
import type { RentalSessionRecord } from '../session/sessionRecord.ts';
import type { RentalSnapshot } from '../types.ts';
import { type RentalTicketResult, rentalTicketPrice } from './ticketPrice.ts';

export interface SoldTicket {
  sold_at: number;
  price: number;
  duration_min: number;
}

/** Time of a player as it stands on their bill. */
export interface PlayerTime {
  minutes: number;
  net: number;
  tax: number;
}

/** By which cashiers and guests know what was played past the tickets. */
export const OVERTIME_NAME = 'Waktu lewat';

const amountsOf = ({ timeSubtotal, taxes: [tax] }: RentalTicketResult) => ({
  net: tax?.base ?? timeSubtotal,
  tax: tax?.amount ?? 0,
});

/** What one ticket costs by itself. */
export function ticketTime(
  { price, duration_min }: Pick<SoldTicket, 'price' | 'duration_min'>,
  { pajakHiburanBp, pricesIncludeTax }: Pick<RentalSnapshot, 'pajakHiburanBp' | 'pricesIncludeTax'>,
): PlayerTime {
  const sold = rentalTicketPrice({
    tickets: [{ soldAt: 0, price, durationMin: duration_min }],
    until: 0,
    live: false,
    otTicketOvertime: false,
    roundingMinutes: 1,
    graceMinutes: 0,
    pajakHiburanBp,
    pricesIncludeTax,
  });
  return { minutes: duration_min, ...amountsOf(sold) };
}

/** What a player's tickets cost at a second; with `overtime` also what they have played past them. */
export function ticketsAt(
  tickets: readonly SoldTicket[],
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

/** When tickets run out, by what has happened so far. A pause that still lasts moves it on with `now`. */
export function ticketsEnd(tickets: readonly SoldTicket[], record: RentalSessionRecord, now = 0): number {
  const { startedAt, events = [] } = record;
  const times = [...tickets.map(({ sold_at }) => sold_at), ...events.map(({ at }) => at)];
  return ticketsAt(tickets, record, Math.max(now, startedAt, ...times)).coverageEnd;
}

/** What a player has played past the tickets that they had by a second. */
export function ticketOvertime(
  tickets: readonly SoldTicket[],
  record: RentalSessionRecord,
  until: number,
): PlayerTime {
  const bought = tickets.filter(({ sold_at }) => sold_at <= until);
  if (bought.length === 0) return { minutes: 0, net: 0, tax: 0 };
  const read = (overtime: boolean) => ticketsAt(bought, recordUntil(record, until), until, overtime);
  const [sold, played] = [read(false), read(true)];
  const [before, now] = [amountsOf(sold), amountsOf(played)];
  return { minutes: played.overtimeMinutes, net: now.net - before.net, tax: now.tax - before.tax };
}

/**
 * Of tickets that are paid, those that still count for what is bought next: the ones that have run out are done with.
 * Whoever has `playedOn` since owes the time from the end of the last ones to the next.
 */
export function ticketsLeft<Ticket extends SoldTicket>(
  tickets: readonly Ticket[],
  record: RentalSessionRecord,
  at: number,
  playedOn = false,
): readonly Ticket[] {
  const until = playedOn ? (tickets.at(-1)?.sold_at ?? at) : at;
  const first = tickets.findIndex(
    (_, from) => ticketOvertime(tickets.slice(from), record, until).minutes === 0,
  );
  return first < 0 ? [] : tickets.slice(first);
}
