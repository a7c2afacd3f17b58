import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { getTillOutlet } from '../api/outlet/useTillOutlet';

/** Of a moment, the day that the outlet counts it to: it may close long after midnight. */
export const outletDay = (at: string | number): string =>
  businessToday(new Date(at), outletClock(getTillOutlet()));

/** "12 Jan 2027": the last day on which a package is good. */
export const packageDay = (expiresAt: string, locale: string): string =>
  new Intl.DateTimeFormat(locale, {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  }).format(new Date(outletDay(expiresAt)));
