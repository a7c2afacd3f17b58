import type { Translate } from '../../i18n/translate';

/** How long some work takes, as the ticket says it. */
export const durationText = (t: Translate, minutes: number): string =>
  minutes >= 1_440
    ? t('titipanBoard.days', { n: Math.ceil(minutes / 1_440) })
    : t('titipanForm.hours', { n: Math.ceil(minutes / 60) });
