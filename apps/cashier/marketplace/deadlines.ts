import type { Translate } from '../i18n/translate';
import { clockAt, onOutletWall } from '../kit/format/clock';
import { dataTime, dayOffset } from '../kit/format/days';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const RED_BELOW = 6 * HOUR;
/** Longer than this is easier to grasp in days. */
const HOURS_BELOW = 2 * DAY;

interface Due {
  ship_by_at?: string | undefined;
}

/** Seconds until the courier must have the parcel, below 0 when it is late; null without such a time. */
export function secondsLeft({ ship_by_at }: Due, now: number): number | null {
  const due = Date.parse(ship_by_at ?? '');
  return Number.isNaN(due) ? null : Math.floor((due - now) / 1000);
}

export const within24h = (left: number | null): boolean => left !== null && left < DAY;

/** The first to leave comes first, and what has no hurry last. */
export const byDeadline = (a: Due, b: Due): number => dueAt(a) - dueAt(b);
const dueAt = ({ ship_by_at }: Due) => Date.parse(ship_by_at ?? '') || Number.MAX_SAFE_INTEGER;

export type Urgency = 'late' | 'red' | 'amber' | 'preorder' | 'grey';

export function urgencyOf(left: number | null, isPreorder: boolean): Urgency {
  if (left !== null && left < 0) return 'late';
  if (left !== null && left < RED_BELOW) return 'red';
  if (within24h(left)) return 'amber';
  return isPreorder ? 'preorder' : 'grey';
}

/** "Telat 2 jam", "18 jam lagi" */
export function countdownText(left: number | null, t: Translate): string {
  if (left === null) return t('mkord.cd.open');
  const far = Math.abs(left);
  const [unit, size] = far < HOUR ? ['min', MINUTE] : far < HOURS_BELOW ? ['hour', HOUR] : ['day', DAY];
  return t(`mkord.cd.${left < 0 ? 'late' : 'left'}.${unit}`, {
    n: Math.max(1, Math.floor(far / Number(size))),
  });
}

/** "besok 09.00", by the outlet's clock. */
export function shipByText(shipBy: string, now: number, t: Translate, locale: string): string {
  const clock = clockAt(shipBy, locale);
  const days = dayOffset(onOutletWall(now), onOutletWall(shipBy));
  if (days === 0) return t('mkord.cd.today', { time: clock });
  return days === 1 ? t('mkord.cd.tomorrow', { time: clock }) : dataTime(shipBy, locale);
}

const SHORT = 6;
/** The end of an order's long number, as it is compared with the label of a parcel. */
export const shortNo = (orderNo: string): string => orderNo.slice(-SHORT);
