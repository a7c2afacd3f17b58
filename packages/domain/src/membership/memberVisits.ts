import { addDays, daysBetween } from '../schedule/businessDay.ts';
import { memberPeriodEnd } from './memberRenewal.ts';
import type { Freeze } from './memberStatus.ts';
import type { BoughtPeriod } from './periods.ts';

const MONTH_DAYS = 30;

/** How many times a membership brings its visits: once for each month that was paid. */
function roundsOf({ kind, plan, periods = 1, starts_on, ends_on, freezes }: VisitedPeriod): number {
  const monthsOf = (days: number) => Math.max(1, Math.round(days / MONTH_DAYS));
  // Of what was brought along, nobody knows what it once cost.
  if (kind === 'opening') return monthsOf(daysBetween(starts_on, ends_on) - frozenDays(freezes));
  if (plan.day_pass) return 1;
  return periods * (plan.duration_unit === 'months' ? plan.duration_value : monthsOf(plan.duration_value));
}

export type VisitedPeriod = Pick<
  BoughtPeriod,
  'kind' | 'plan' | 'periods' | 'starts_on' | 'ends_on' | 'freezes'
>;

const frozenDays = (freezes: readonly Freeze[]): number =>
  freezes.reduce((sum, { from, until }) => sum + daysBetween(from, until), 0);

/**
 * Visits are counted anew each month, on the date on which the membership began, as often as months were paid. Days of
 * leave don't count, and days that were given on top bring no further visits.
 */
export function visitCycleStart(period: VisitedPeriod, day: string): string {
  const { starts_on, freezes } = period;
  const leaves = freezes.toSorted((one, other) => one.from.localeCompare(other.from));
  let start = starts_on;
  for (let round = 1; round < roundsOf(period); round++) {
    let next = addDays(memberPeriodEnd(starts_on, 'months', round), 1);
    for (const leave of leaves) if (leave.from < next) next = addDays(next, frozenDays([leave]));
    if (next > day) break;
    start = next;
  }
  return start;
}

/** Whoever passes the door again within some minutes has come once. Times are ISO texts, in their order. */
export function countVisits(times: readonly string[], duplicateWindowMin: number): number {
  let visits = 0;
  let last = Number.NEGATIVE_INFINITY;
  for (const time of times) {
    const at = Date.parse(time);
    if (at - last >= duplicateWindowMin * 60_000) {
      visits++;
      last = at;
    }
  }
  return visits;
}
