import { addAmounts } from '../../money/amounts.ts';
import { largestRemainder } from '../../money/largestRemainder.ts';
import type { RentalDiscountLine } from '../../promo/rental/rentalDiscountLines.ts';
import { bpOfFixedRate } from './fixedRate.ts';
import type { PlayerTime, SoldTicket } from './ticketsAt.ts';
import { playedTime, type TimeDetail } from './timeDetail.ts';
import type { RentalTimeLine } from './timeLines.ts';

/** A line of a game that one of its guests has paid apart from the others. */
export interface PaidTime {
  /** What was taken off the time, below zero. */
  isDiscount: boolean;
  bp: number;
  subtotal: number;
  service: number;
  tax: number;
  detail?: Record<string, unknown> | undefined;
}

/** A line as bills keep it, at the till as on the server. */
interface KeptTime {
  rental_session_id?: string | undefined;
  line_kind?: string | undefined;
  line_subtotal: number;
  tax_rate_fixed?: string | undefined;
  tax_amount_fixed?: number | undefined;
  time_service_minor?: number | undefined;
  rental_detail?: Record<string, unknown> | undefined;
}

/** What guests have paid of a game who left before it was over, from the lines of all who paid apart. */
export const paidTimeOf = (sessionId: string, paidApart: readonly KeptTime[]): PaidTime[] =>
  paidApart
    .filter((line) => line.rental_session_id === sessionId && line.rental_detail?.['minimum'] !== true)
    .map((line) => ({
      isDiscount: line.line_kind === 'time_adjust',
      bp: bpOfFixedRate(line.tax_rate_fixed),
      subtotal: line.line_subtotal,
      service: line.time_service_minor ?? 0,
      tax: line.tax_amount_fixed ?? 0,
      detail: line.rental_detail,
    }));

interface Sums {
  subtotal: number;
  service: number;
  tax: number;
}

const sumsOf = (lines: readonly Sums[]): Sums => ({
  subtotal: addAmounts(lines.map(({ subtotal }) => subtotal)),
  service: addAmounts(lines.map(({ service }) => service)),
  tax: addAmounts(lines.map(({ tax }) => tax)),
});

/** What is left of some lines without the first `paid` of them; all amounts above zero. */
function without(lines: readonly Sums[], paid: Sums, most = Infinity): Sums[] {
  const whole = sumsOf(lines);
  const left = Math.min(most, Math.max(0, whole.subtotal - paid.subtotal));
  let rest = left;
  const nets = lines.map(() => 0);
  for (const [at, { subtotal }] of [...lines.entries()].reverse()) {
    nets[at] = Math.min(subtotal, rest);
    rest -= nets[at]!;
  }
  const share = (amount: number) => largestRemainder(left > 0 ? amount : 0, nets);
  const services = share(whole.service - paid.service);
  const taxes = share(whole.tax - paid.tax);
  return nets.map((subtotal, at) => ({ subtotal, service: services[at]!, tax: taxes[at]! }));
}

/**
 * Time that goes onto a bill once more, since its guests have played on or somebody has corrected it: what one of them
 * has paid already stands, and the others are asked for the rest.
 */
export function unpaidTime<Off extends RentalDiscountLine>(
  time: readonly RentalTimeLine[],
  off: readonly Off[],
  paid: readonly PaidTime[],
): { time: readonly RentalTimeLine[]; off: readonly Off[] } {
  if (paid.length === 0) return { time, off };
  const rates = [...new Set(time.map(({ bp }) => bp))].map((bp) => {
    const paidOf = (isDiscount: boolean) =>
      sumsOf(paid.filter((line) => line.bp === bp && line.isDiscount === isDiscount));
    const lines = time.filter((line) => line.bp === bp);
    const left = without(
      lines.map(({ subtotal, service = 0, tax }) => ({ subtotal, service, tax })),
      paidOf(false),
    );
    const discounts = off.filter((line) => line.bp === bp);
    const had = paidOf(true);
    const offLeft = without(
      discounts.map(({ baseDelta, serviceDelta = 0, taxDelta }) => ({
        subtotal: -baseDelta,
        service: -serviceDelta,
        tax: -taxDelta,
      })),
      { subtotal: -had.subtotal, service: -had.service, tax: -had.tax },
      sumsOf(left).subtotal,
    );
    return {
      time: lines.map((line, at) => ({ ...line, ...left[at]! })),
      off: discounts.map((line, at) => {
        const { subtotal, service, tax } = offLeft[at]!;
        return { ...line, baseDelta: -subtotal, serviceDelta: -service, taxDelta: -tax };
      }),
    };
  });
  return {
    time: rates.flatMap((rate) => rate.time.filter(({ subtotal }) => subtotal > 0)),
    off: rates.flatMap((rate) => rate.off.filter(({ baseDelta }) => baseDelta < 0)),
  };
}

/** The minutes that are still to be paid. */
export function unpaidMinutes(detail: TimeDetail, paid: readonly PaidTime[]): TimeDetail {
  const times = paid.filter(({ isDiscount }) => !isDiscount).map((line) => playedTime(line.detail));
  if (times.length === 0) return detail;
  const had = addAmounts(times.map((time) => time?.minutes ?? 0));
  const left = (minutes: number) => Math.max(0, minutes - had);
  return {
    ...detail,
    billedMinutes: left(detail.billedMinutes),
    ...(detail.packageMinutes && { packageMinutes: left(detail.packageMinutes) }),
  };
}

/**
 * What a bill still has to take for what its player has played past their tickets: nothing where no time of theirs stands
 * on it, since somebody has paid for that. `paidApart` is what others have paid of the bill for that player.
 */
export function unpaidOvertime(
  played: PlayerTime,
  tickets: readonly SoldTicket[],
  { onBill, paidApart }: Record<'onBill' | 'paidApart', readonly KeptTime[]>,
): PlayerTime {
  if (onBill.length === 0) return { minutes: 0, net: 0, tax: 0 };
  const first = tickets[0]?.sold_at ?? 0;
  // Of tickets that are done with, it says nothing about the next ones.
  const paid = paidApart.filter(({ rental_detail: detail }) => Number(detail?.['since'] ?? first) >= first);
  const left = (whole: number, of: (line: KeptTime) => unknown) =>
    Math.max(0, whole - addAmounts(paid.map((line) => Number(of(line) ?? 0))));
  return {
    minutes: left(played.minutes, ({ rental_detail }) => rental_detail?.['overtimeMinutes']),
    net: left(played.net, ({ line_subtotal }) => line_subtotal),
    tax: left(played.tax, ({ tax_amount_fixed }) => tax_amount_fixed),
  };
}
