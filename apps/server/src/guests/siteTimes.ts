import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { isOpenAt } from '@meradin/domain/schedule/closing';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';

const MINUTE_MS = 60_000;
const QUARTER_MS = 15 * MINUTE_MS;
/** Nobody plans further ahead for a coffee. */
const AHEAD_MS = 8 * 60 * MINUTE_MS;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** When an order can be fetched: as soon as it is ready, then each quarter of an hour until the outlet closes. */
export function pickupTimes(outlet: Outlet, leadMinutes: number, now: Date): Date[] {
  const soonest = roundUp(now.getTime() + leadMinutes * MINUTE_MS, 5 * MINUTE_MS);
  const times: Date[] = [];
  for (let at = soonest; at <= now.getTime() + AHEAD_MS; at = roundUp(at + 1, QUARTER_MS)) {
    const time = new Date(at);
    if (!isOpenAt(outlet, time)) break;
    times.push(time);
  }
  return times;
}

/** While nobody takes orders: the hours of the next day and night at which there is something to eat. */
export function menuHours(outlet: Outlet, now: Date): Date[] {
  const first = roundUp(now.getTime(), QUARTER_MS);
  const quarters = Array.from({ length: DAY_MS / QUARTER_MS }, (_, at) => new Date(first + at * QUARTER_MS));
  const open = quarters.filter((time) => isOpenAt(outlet, time));
  return open.length > 0 ? open : quarters;
}

const roundUp = (time: number, step: number): number => Math.ceil(time / step) * step;

/** What the clock on the outlet's wall shows. */
export const wallClock = (outlet: Outlet, time: string | Date, lang: ContactLocale): string =>
  clockText(
    new Date(new Date(time).getTime() + utcOffsetOf(outlet) * MINUTE_MS).toISOString().slice(11),
    lang,
  );

/** Of a text that begins with hours and minutes. */
export const clockText = (time: string, lang: ContactLocale): string =>
  time.slice(0, 5).replace(':', lang === 'id' ? '.' : ':');

/** "Jumat, 25 Desember", by the outlet's calendar. */
export const dayOn = (outlet: Outlet, time: string | Date, lang: ContactLocale): string =>
  new Intl.DateTimeFormat(LOCALES[lang], {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  }).format(new Date(time).getTime() + utcOffsetOf(outlet) * MINUTE_MS);

/** "2 jam" */
export const hoursText = (minutes: number, lang: ContactLocale): string =>
  new Intl.NumberFormat(LOCALES[lang], { style: 'unit', unit: 'hour', unitDisplay: 'long' }).format(
    minutes / 60,
  );
