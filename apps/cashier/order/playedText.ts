/*
 * Words the time played for the guest: minutes alone after a package, otherwise with the start,
 * and with the end once there is one.
 */
import type { PlayedTime } from '@meradin/domain/rental/bill/timeDetail';
import type { Translate } from '../i18n/translate';
import { clockAt } from '../kit/format/clock';

/** Guests remember when they came, and read what they are charged for. */
export function playedText(
  { from, to, minutes: n, afterPackage }: PlayedTime,
  t: Translate,
  locale: string,
): string {
  if (afterPackage) return t('slip.played.afterPackageTpl', { n });
  const clock = (second: number) => clockAt(second * 1000, locale);
  // Compared with undefined, so an end of 0 still counts.
  return to === undefined
    ? t('slip.played.sinceTpl', { from: clock(from), n })
    : t('slip.played.fromToTpl', { from: clock(from), to: clock(to), n });
}
