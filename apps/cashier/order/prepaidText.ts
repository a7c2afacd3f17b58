import type { Translate } from '../i18n/translate';

/** Hours that were bought ahead. */
export interface PrepaidHours {
  minutes: number;
  /** The last day on which they can be played, such as "2027-03-24". Missing where they never run out. */
  last_day?: string;
}

/** How long they last, and until when. */
export function prepaidText({ minutes, last_day }: PrepaidHours, t: Translate, locale: string): string {
  const time =
    minutes % 60
      ? t('slip.prepaid.minutesTpl', { n: minutes })
      : t('slip.prepaid.hoursTpl', { n: minutes / 60 });
  if (!last_day) return time;
  const day = new Date(last_day).toLocaleDateString(locale, { dateStyle: 'long', timeZone: 'UTC' });
  return `${time}, ${t('slip.prepaid.untilTpl', { day })}`;
}
