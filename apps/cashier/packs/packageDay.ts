import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { PaketLot } from '@meradin/wire/packs/packages';
import { getTillOutlet } from '../api/outlet/useTillOutlet';

/** Of a moment, the day that the outlet counts it to: it may close long after midnight. */
export const outletDay = (at: string | number): string =>
  businessToday(new Date(at), outletClock(getTillOutlet()));

/** The last day on which a package is good, as its receipt says, whichever outlet has sold it. */
export const lastDayOf = ({ last_day, expires_at }: Pick<PaketLot, 'last_day' | 'expires_at'>) =>
  last_day ?? (expires_at && outletDay(expires_at));

/** "12 Jan 2027" */
export const packageDay = (day: string, locale: string): string =>
  new Intl.DateTimeFormat(locale, {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  }).format(new Date(day));
