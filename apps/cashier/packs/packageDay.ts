import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { addMonths } from '@meradin/domain/schedule/calendarMonths';
import type { PaketLot } from '@meradin/wire/packs/packages';
import { getTillOutlet } from '../api/outlet/useTillOutlet';

/** Of a moment, the day that the outlet counts it to: it may close long after midnight. */
export const outletDay = (at: string | number): string =>
  businessToday(new Date(at), outletClock(getTillOutlet()));

/** The last day on which a package is good, as its receipt says, whichever outlet has sold it. */
export const lastDayOf = ({ last_day, expires_at }: Pick<PaketLot, 'last_day' | 'expires_at'>) =>
  last_day ?? (expires_at && outletDay(expires_at));

/** The last day on which stamps are good until it ends: they lapse at the hour of the last visit. */
export const lastStampDay = (expires_at: string): string => addDays(outletDay(expires_at), -1);

/** The same of stamps that are given at this moment, as the server will say. */
export function lastStampDayFrom(at: number, months: number): string {
  const since = new Date(at).toISOString();
  return lastStampDay(`${addMonths(since.slice(0, 10), months)}${since.slice(10)}`);
}

/** "12 Jan 2027" */
export const packageDay = (day: string, locale: string): string =>
  new Intl.DateTimeFormat(locale, {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  }).format(new Date(day));
