import type { RentalPriceResult } from '../types.ts';
import type { RentalTimeLine } from './timeLines.ts';

/** How played time came to its price, for whoever asks about the line on the bill. */
export type TimeDetail = {
  billedMinutes: number;
  playedMinutes: number;
  /** Of the billed ones: paid ahead. */
  prepaidMinutes: number;
  /** Of the billed ones: within a package, which has one price. */
  packageMinutes?: number;
  startedAt: number;
  stoppedAt: number;
};

export const rentalTimeDetail = (
  price: RentalPriceResult,
  startedAt: number,
  stoppedAt: number,
): TimeDetail => ({
  billedMinutes: price.billedMinutes + price.packageMinutesCovered,
  playedMinutes: Math.ceil(price.activeSeconds / 60),
  prepaidMinutes: price.kuotaUsed.reduce((sum, { minutes }) => sum + minutes, 0),
  ...(price.packageMinutesCovered > 0 && { packageMinutes: price.packageMinutesCovered }),
  startedAt,
  stoppedAt,
});

/** The same for one of the lines: what was played past a package stands below it. */
export const detailOfLine = <Detail extends Record<string, unknown>>(
  detail: Detail,
  kind: RentalTimeLine['kind'],
): Detail & { afterPackage?: true } =>
  kind === 'open' && detail['packageMinutes'] ? { ...detail, afterPackage: true } : detail;

/** What slips say below the price of played time. */
export interface PlayedTime {
  /** Seconds of the clock. */
  from: number;
  /** Missing where somebody has bought more minutes than they played, or took a break. */
  to?: number;
  minutes: number;
  afterPackage?: boolean;
}

/** Undefined for what has no clock, such as a minimum. */
export function playedTime(detail: Record<string, unknown> | null | undefined): PlayedTime | undefined {
  const names = ['startedAt', 'stoppedAt', 'billedMinutes', 'packageMinutes', 'playedMinutes'];
  const [from, to, billed, bought = 0, active = 0] = names.map((name) =>
    typeof detail?.[name] === 'number' ? (detail[name] as number) : undefined,
  );
  if (from === undefined || !billed) return undefined;
  if (detail?.['afterPackage']) return { from, minutes: billed - bought, afterPackage: true };
  if (bought > 0) {
    const end = from + bought * 60;
    // A break moves the end, and whoever left early had the whole package all the same.
    const isWhole = to !== undefined && to >= end && Math.ceil((to - from) / 60) === active;
    return { from, ...(isWhole && { to: end }), minutes: bought };
  }
  return { from, ...(to !== undefined && { to }), minutes: billed };
}
