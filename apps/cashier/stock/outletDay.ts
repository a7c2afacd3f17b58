import { localDate } from '@meradin/domain/schedule/localDate';
import { clockNow } from '../api/http/serverClock';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useTillPairing } from '../api/outlet/useTillOutlet';

const DAY_MS = 86_400_000;

/** Today on the outlet's own calendar, as "2026-03-31". */
export const outletToday = (outletId: string): string => localDate(clockNow(), outletUtcOffsetMin(outletId));
export const useOutletToday = (): string => outletToday(useTillPairing()?.outletId ?? '');

/** Below zero for a day that is past. */
export const daysUntil = (day: string, today: string): number =>
  Math.round((Date.parse(day.slice(0, 10)) - Date.parse(today)) / DAY_MS);

/** "31 Des", with its year where that is another one. */
export function shortDay(day: string, today: string, locale: string): string {
  const date = new Date(`${day.slice(0, 10)}T00:00:00Z`);
  if (Number.isNaN(date.getTime())) return '';
  const year = day.slice(0, 4) === today.slice(0, 4) ? undefined : 'numeric';
  return new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'short', year, timeZone: 'UTC' }).format(
    date,
  );
}
