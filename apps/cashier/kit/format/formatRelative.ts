/*
 * Words an instant by its age, from "just now" through minutes, hours and days to a date on the
 * outlet's wall.
 */
import { clockNow } from '../../api/http/serverClock';
import type { Translate } from '../../i18n/translate';
import { onOutletWall } from './clock';

const MINUTE_MS = 60_000;

/** How long ago the server noted something; after a week its date. */
export function formatRelative(time: string, t: Translate, locale: string, now = clockNow()): string {
  const at = Date.parse(time);
  if (Number.isNaN(at)) return time;
  // A time slightly ahead of the clock gives a negative number and reads as just now.
  const minutes = Math.round((now - at) / MINUTE_MS);
  if (minutes < 1) return t('catalogItemEditor.history.justNow');
  if (minutes < 60) return t('catalogItemEditor.history.minutesAgo', { n: minutes });
  const hours = Math.round(minutes / 60);
  if (hours < 24) return t('catalogItemEditor.history.hoursAgo', { n: hours });
  const days = Math.round(hours / 24);
  // Days are rounded too, so the date takes over from 156 hours, six and a half days.
  if (days < 7) return t('catalogItemEditor.history.daysAgo', { n: days });
  // A malformed locale throws here.
  try {
    return onOutletWall(at).toLocaleDateString(locale, { day: '2-digit', month: 'short', year: 'numeric' });
  } catch {
    return time;
  }
}
