/*
 * Tells one stretch of played time as a line for the slip: its minutes after a package, its start
 * while there is no end, or both ends.
 */
import type { PlayedTime } from '@meradin/domain/rental/bill/timeDetail';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { translate } from '../../i18n/translate';
import { clockAt } from '../../kit/format/clock';

/** Guests remember when they came, and read what they are charged for. */
export function rentalDetailLines(
  { from, to, minutes: n, afterPackage }: PlayedTime,
  lang: AppLang,
): string[] {
  if (afterPackage) return [translate('slip.played.afterPackageTpl', lang, { n })];
  // Times come in seconds, while `clockAt` is handed milliseconds.
  const clock = (second: number) => clockAt(second * 1000, langToLocale(lang));
  return [
    to === undefined
      ? translate('slip.played.sinceTpl', lang, { from: clock(from), n })
      : translate('slip.played.fromToTpl', lang, { from: clock(from), to: clock(to), n }),
  ];
}
