import type { Translate } from '../i18n/translate';

/** "45 menit", "2 jam", "1 jam 30 menit". */
export function fmtHourLabelT(minutes: number, t: Translate): string {
  const h = Math.floor(minutes / 60);
  const m = minutes % 60;
  if (h === 0) return t('rental.home.dur.min', { n: m });
  return m === 0 ? t('rental.home.dur.hour', { n: h }) : t('rental.home.dur.hourMin', { h, m });
}
