/*
 * Walks through the tickets in order of sale, counting time as seconds played since the first one,
 * without pauses. Each ticket adds its duration to what is covered, and time played beyond that is
 * charged as overtime before the next ticket takes over. What remains at `until` gives the end of
 * coverage and the moment the price would next rise. Tax is reckoned once, on tickets and overtime
 * together.
 */
import { applyExclusiveTax, extractInclusiveTax } from '../../money/percent.ts';
import { rentalGraceEndSec, rentalNextRiseSec, rentalRoundMinutes } from '../price/rounding.ts';
import { overlap } from '../price/spans.ts';
import { RentalPriceError, type RentalTax } from '../types.ts';

export interface RentalTicket {
  soldAt: number;
  durationMin: number;
  price: number;
}

/**
 * Times are in seconds and durations in minutes. Pauses must not overlap one another, as their
 * shared time would be taken off twice.
 */
export interface RentalTicketInput {
  tickets?: readonly RentalTicket[];
  /** A pause without an end still runs. */
  pauses?: readonly { from: number; to?: number | null }[];
  until: number;
  live: boolean;
  /** Playing past the tickets is charged. */
  otTicketOvertime: boolean;
  roundingMinutes: number;
  graceMinutes: number;
  pajakHiburanBp: number;
  pricesIncludeTax: boolean;
}

export interface RentalTicketResult {
  ticketAmount: number;
  overtimeMinutes: number;
  overtimeAmount: number;
  timeSubtotal: number;
  taxes: RentalTax[];
  timeTotal: number;
  /**
   * Lies before `until` once the tickets have run out.
   */
  coverageEnd: number;
  nextBlockAt: number | null;
}

/** What time sold as tickets costs, with the time played past them at the rate of the ticket that ran out. */
export function rentalTicketPrice(input: RentalTicketInput): RentalTicketResult {
  const { until, live, otTicketOvertime, roundingMinutes, graceMinutes } = input;
  const pauses = input.pauses ?? [];
  // Sorts a copy, so the caller's list keeps its order.
  const tickets = [...(input.tickets ?? [])].sort((a, b) => a.soldAt - b.soldAt);
  const first = checkedFirst(tickets, until);
  const playedUntil = (at: number) =>
    pauses.reduce(
      (seconds, { from, to }) => seconds - overlap([from, to ?? until], [first.soldAt, at]),
      at - first.soldAt,
    );

  let covered = 0;
  let last = first;
  let overtimeMinutes = 0;
  let overtimeAmount = 0;
  // Each gap is rounded by itself and its price rounded up. It reads `last`, so it must run before
  // that moves on to the next ticket.
  const chargeGap = (seconds: number): number => {
    if (!otTicketOvertime || seconds <= 0) return 0;
    const minutes = rentalRoundMinutes(seconds, roundingMinutes, graceMinutes);
    overtimeMinutes += minutes;
    overtimeAmount += Math.ceil((minutes * last.price) / last.durationMin);
    return minutes;
  };
  for (const ticket of tickets) {
    const played = playedUntil(ticket.soldAt);
    chargeGap(played - covered);
    // A ticket bought early is added to the end of the one before; one bought late begins at its
    // sale. With 60-minute tickets sold at minutes 0 and 70, this gives 70 + 60 = 130.
    covered = Math.max(covered, played) + ticket.durationMin * 60;
    last = ticket;
  }
  // Negative once the tickets have run out: its size is then the gap that is still growing,
  // charged before the sums below are read.
  const left = covered - playedUntil(until);
  const billedNow = chargeGap(-left);

  const paused = pauses.some(({ to }) => to == null);
  const risesIn =
    left >= 0
      ? left + rentalGraceEndSec(roundingMinutes, graceMinutes)
      : rentalNextRiseSec(-left, roundingMinutes, graceMinutes, billedNow);
  const ticketAmount = tickets.reduce((sum, { price }) => sum + price, 0);
  const timeSubtotal = ticketAmount + overtimeAmount;
  return {
    ticketAmount,
    overtimeMinutes,
    overtimeAmount,
    timeSubtotal,
    ...taxed(timeSubtotal, input),
    coverageEnd: until + left,
    nextBlockAt: live && !paused && otTicketOvertime ? until + risesIn : null,
  };
}

function checkedFirst(tickets: readonly RentalTicket[], until: number): RentalTicket {
  // Comes before the checks of time, so a negative price is reported even where the duration is
  // wrong too.
  if (tickets.some(({ price }) => price < 0)) throw new RentalPriceError('rental_config_invalid');
  const [first] = tickets;
  if (!first || tickets.some(({ durationMin, soldAt }) => durationMin <= 0 || soldAt > until)) {
    throw new RentalPriceError('rental_events_invalid');
  }
  return first;
}

function taxed(
  subtotal: number,
  { pajakHiburanBp: bp, pricesIncludeTax: inclusive }: RentalTicketInput,
): Pick<RentalTicketResult, 'taxes' | 'timeTotal'> {
  // Without a rate or an amount there is no tax entry at all, rather than one of zero.
  if (bp === 0 || subtotal === 0) return { taxes: [], timeTotal: subtotal };
  const { base, tax, total } = (inclusive ? extractInclusiveTax : applyExclusiveTax)(subtotal, bp, 'half_up');
  return { taxes: [{ code: 'PAJAK_HIBURAN', bp, base, amount: tax, inclusive }], timeTotal: total };
}
