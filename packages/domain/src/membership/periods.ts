import { addDays, daysBetween } from '../schedule/businessDay.ts';
import { memberPeriodEnd, memberRenewal } from './memberRenewal.ts';
import type { Freeze } from './memberStatus.ts';

export interface PeriodPlan {
  duration_unit: 'days' | 'months';
  duration_value: number;
  day_pass?: boolean | undefined;
  renew_from?: 'end' | 'today' | undefined;
  renew_grace_days?: number | null | undefined;
  renews_from?: readonly string[] | undefined;
}

/** What somebody has bought, or brought along from before, with the days on which it lies now. */
export interface BoughtPeriod {
  id: string;
  plan_item_id: string;
  plan: PeriodPlan;
  kind: 'purchase' | 'opening';
  /** How many of the plan's periods. */
  periods?: number | undefined;
  starts_on: string;
  ends_on: string;
  freezes: readonly Freeze[];
  cancelled: boolean;
  sold_at: string;
}

/** The last day of what begins on `start`, without leave. */
export const paidEnd = (start: string, plan: PeriodPlan, periods = 1): string =>
  plan.day_pass
    ? addDays(start, periods - 1)
    : memberPeriodEnd(start, plan.duration_unit, plan.duration_value * periods);

type Planned = Pick<BoughtPeriod, 'plan_item_id'> & { plan: Pick<PeriodPlan, 'renews_from'> };

/** Whether a plan goes on from another one: it is the same, or names it. */
export const renews = ({ plan_item_id, plan }: Planned, other: Planned): boolean =>
  plan_item_id === other.plan_item_id || plan.renews_from?.includes(other.plan_item_id) === true;

/** Whoever has paid for both may come on the days of both: they never lie on each other. */
export const isOneChain = (one: Planned, other: Planned): boolean => renews(one, other) || renews(other, one);

export interface LaidPeriod {
  id: string;
  starts_on: string;
  ends_on: string;
}

const overlaps = (one: Omit<LaidPeriod, 'id'>, other: Omit<LaidPeriod, 'id'>): boolean =>
  one.starts_on <= other.ends_on && other.starts_on <= one.ends_on;

/**
 * All periods of a person one after the other. What has begun, and what was brought along, stays where it is; the others
 * make room for it and for each other. With `movesUp`, after something has become shorter or has gone, they also come
 * earlier. Answers those that lie elsewhere now.
 */
export function layPeriods(
  periods: readonly BoughtPeriod[],
  { today, movesUp = false }: { today: string; movesUp?: boolean },
): LaidPeriod[] {
  const standing = periods.filter(({ cancelled, plan }) => !cancelled && !plan.day_pass);
  const isWaiting = ({ kind, starts_on }: BoughtPeriod) => kind === 'purchase' && starts_on > today;
  const placed: BoughtPeriod[] = standing.filter((period) => !isWaiting(period));
  const waiting = standing.filter(isWaiting).sort(byTurn);
  const moved: LaidPeriod[] = [];
  for (const period of waiting) {
    const { id, plan, periods: count, starts_on, ends_on } = period;
    // Leave and days that somebody has added or taken stay with what they were given to.
    const own = daysBetween(paidEnd(starts_on, plan, count), ends_on) - 1;
    const from = (start: string) => ({
      starts_on: start,
      ends_on: addDays(paidEnd(start, plan, count), own),
    });
    const chain = placed.filter((other) => isOneChain(period, other));
    let laid = from(movesUp ? today : starts_on);
    for (let hit = true; hit; ) {
      const other = chain.find((each) => overlaps(laid, each));
      hit = other !== undefined;
      if (other) laid = from(addDays(other.ends_on, 1));
    }
    placed.push({ ...period, ...laid });
    if (laid.starts_on !== starts_on) moved.push({ id, ...laid });
  }
  return moved;
}

const byTurn = (one: BoughtPeriod, other: BoughtPeriod): number =>
  one.starts_on.localeCompare(other.starts_on) ||
  one.sold_at.localeCompare(other.sold_at) ||
  one.id.localeCompare(other.id);

export interface PeriodSale {
  plan_item_id: string;
  plan: PeriodPlan;
  saleDate: string;
  periods: number;
  /** What the customer has chosen; otherwise the plan says it. */
  begins?: 'today' | 'after' | undefined;
}

/** The days that a sale buys, by all that its owner has. Till and server ask the same. */
export function datesOfSale(
  owned: readonly (BoughtPeriod & { isUsedUp?: boolean })[],
  sale: PeriodSale,
): { starts_on: string; ends_on: string; renewal: boolean; from: string | null; lapsing: number } {
  const { plan, saleDate, periods, begins } = sale;
  const chain = plan.day_pass ? [] : owned.filter((other) => !other.cancelled && renews(sale, other));
  const currentEnd =
    chain
      .map(({ ends_on }) => ends_on)
      .sort()
      .at(-1) ?? null;
  const running = chain.filter(({ starts_on, ends_on }) => starts_on <= saleDate && saleDate <= ends_on);
  // Whoever has no visits left buys new ones in order to come in.
  const needsNow = running.length > 0 && running.every(({ isUsedUp }) => isUsedUp);
  const usual = needsNow ? 'today' : (plan.renew_from ?? 'end');
  const { start, end, renew } = memberRenewal({
    currentEnd,
    saleDate,
    renewFrom: begins === undefined ? usual : begins === 'today' ? 'today' : 'end',
    graceDays: plan.renew_grace_days ?? 0,
    unit: plan.day_pass ? 'days' : plan.duration_unit,
    value: plan.day_pass ? 1 : plan.duration_value,
    periods,
  });
  // Paid days on which they could come anyway.
  const lapsing = running
    .filter(({ isUsedUp }) => start === saleDate && !isUsedUp)
    .map(({ ends_on }) => daysBetween(start, ends_on < end ? ends_on : end));
  return {
    starts_on: start,
    ends_on: end,
    renewal: renew,
    from: renew ? currentEnd : null,
    lapsing: Math.max(0, ...lapsing),
  };
}

/** Whether none of the days that they have paid for would lie under it. */
export const isFreeTime = (owned: readonly BoughtPeriod[], sale: Planned & Omit<LaidPeriod, 'id'>): boolean =>
  !owned.some((other) => !other.cancelled && renews(sale, other) && overlaps(sale, other));
