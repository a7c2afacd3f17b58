import { type AppLang, langToLocale } from '../../i18n/lang';
import { formatClock, onOutletWall } from '../../kit/format/clock';

const twoDigits = (value: number) => String(value).padStart(2, '0');

/**
 * "23/12/26 14.05": short, and made of what every printer has. By the clock of the device's outlet, or by one that is
 * `utcOffset` minutes ahead of UTC.
 */
export function slipTime(at: Date, lang: AppLang, utcOffset?: number): string {
  const ownMinutes = at.getTimezoneOffset();
  const wall =
    utcOffset === undefined ? onOutletWall(at) : new Date(at.getTime() + (utcOffset + ownMinutes) * 60_000);
  const day = [wall.getDate(), wall.getMonth() + 1, wall.getFullYear() % 100];
  const time = formatClock({ h: wall.getHours(), m: wall.getMinutes() }, langToLocale(lang));
  return `${day.map(twoDigits).join('/')} ${time}`;
}
