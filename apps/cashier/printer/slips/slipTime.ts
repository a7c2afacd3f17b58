import { type AppLang, langToLocale } from '../../i18n/lang';
import { formatClock } from '../../kit/format/clock';

const twoDigits = (value: number) => String(value).padStart(2, '0');

/**
 * "23/12/26 14.05": short, and made of what every printer has. By the device's clock, or by one that is `utcOffset`
 * minutes ahead of UTC.
 */
export function slipTime(at: Date, lang: AppLang, utcOffset = -at.getTimezoneOffset()): string {
  const wall = new Date(at.getTime() + utcOffset * 60_000);
  const day = [wall.getUTCDate(), wall.getUTCMonth() + 1, wall.getUTCFullYear() % 100];
  const time = formatClock({ h: wall.getUTCHours(), m: wall.getUTCMinutes() }, langToLocale(lang));
  return `${day.map(twoDigits).join('/')} ${time}`;
}
