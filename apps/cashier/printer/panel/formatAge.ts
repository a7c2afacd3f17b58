/*
 * Turns an age in milliseconds into one translated phrase in its largest whole unit, always
 * rounded down: 7,199,000 ms is 7199 s, which reads as 1 hour. Less than a second, or a negative
 * age, is "just now".
 */
import type { Translate } from '../../i18n/translate';

const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;

/** How long a slip has been waiting. */
export function formatAge(ms: number, t: Translate): string {
  const seconds = Math.floor(ms / 1000);
  if (seconds < 1) return t('printerSettings.age.justNow');
  if (seconds < MINUTE) return t('printerSettings.age.sec', { n: seconds });
  if (seconds < HOUR) return t('printerSettings.age.min', { n: Math.floor(seconds / MINUTE) });
  if (seconds < DAY) return t('printerSettings.age.hr', { n: Math.floor(seconds / HOUR) });
  return t('printerSettings.age.day', { n: Math.floor(seconds / DAY) });
}
