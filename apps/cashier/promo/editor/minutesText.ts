import type { Translate } from '../../i18n/translate';

/** "2 jam", "90 menit"; none at all are free. */
export function minutesText(t: Translate, minutes: number): string {
  if (minutes === 0) return t('promoEditor.free');
  return minutes % 60 === 0
    ? t('promoEditor.hoursTpl', { n: minutes / 60 })
    : t('promoEditor.minutesTpl', { n: minutes });
}
