/*
 * Words a moment for the till, shorter the nearer it is. Both labels compare calendar days on the
 * dates from onOutletWall, but hand the clock the original milliseconds.
 */
import type { Translate } from '../i18n/translate';
import { onOutletWall } from '../kit/format/clock';
import { dayOffset } from '../kit/format/days';

type FormatClock = (ms: number) => string;

function shortDate(at: Date, locale: string, year?: 'numeric'): string {
  try {
    return new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'short', year }).format(at);
  } catch {
    // Intl throws on a malformed locale tag; the date then reads like 31/12/2025. Months count
    // from 0, hence the added one.
    return [at.getDate(), at.getMonth() + 1, at.getFullYear()].join('/');
  }
}

/** Since when an entry waits: the time alone for today, else with its day. */
export function waitingSinceLabel(atMs: number, nowMs: number, clock: FormatClock, locale: string): string {
  const at = onOutletWall(atMs);
  return dayOffset(at, onOutletWall(nowMs)) === 0 ? clock(atMs) : `${shortDate(at, locale)} ${clock(atMs)}`;
}

/** When the server last took something. */
export function lastSentLabel(
  atMs: number,
  nowMs: number,
  clock: FormatClock,
  t: Translate,
  locale: string,
): string {
  const at = onOutletWall(atMs);
  const now = onOutletWall(nowMs);
  const daysAgo = dayOffset(at, now);
  if (daysAgo === 0) return clock(atMs);
  if (daysAgo === 1) return t('sync.lastSentYesterdayTpl', { time: clock(atMs) });
  // Seen from 1 January 2026, 30 December 2025 gets its year and 2 January 2026 doesn't.
  const year = at.getFullYear() === now.getFullYear() ? undefined : 'numeric';
  return `${shortDate(at, locale, year)} ${clock(atMs)}`;
}
