import { inTimeOrder, pauseIntervals } from '../price/pauses.ts';
import { rentalSessionInput } from '../session/sessionInput.ts';
import type { RentalSessionRecord } from '../session/sessionRecord.ts';
import { type RentalTicketResult, rentalTicketPrice } from './ticketPrice.ts';

interface SoldTicket {
  sold_at: number;
  price: number;
  duration_min: number;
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

/** What a player has played past their tickets by a second: minutes, price and tax. */
export function ticketOvertime(tickets: readonly SoldTicket[], record: RentalSessionRecord, until: number) {
  const read = (overtime: boolean) => {
    const { timeSubtotal, taxes, overtimeMinutes } = ticketsAt(tickets, record, until, overtime);
    const [tax] = taxes;
    return { minutes: overtimeMinutes, net: tax?.base ?? timeSubtotal, tax: tax?.amount ?? 0 };
  };
  const [sold, played] = [read(false), read(true)];
  return { minutes: played.minutes, net: played.net - sold.net, tax: played.tax - sold.tax };
}
