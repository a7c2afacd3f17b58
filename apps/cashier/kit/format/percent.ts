import type { AppLang } from '../../i18n/lang';

/** "12,3%" in Indonesian, "12.3%" elsewhere. */
export function formatPercent1(percent: number | null | undefined, lang: AppLang): string {
  if (percent === null || percent === undefined || !Number.isFinite(percent)) return '—';
  const text = percent.toFixed(1);
  return `${lang === 'ID' ? text.replace('.', ',') : text}%`;
}

/** Of hundredths of a percent: "11%", "2,5%". */
export const percentOfBp = (bp: number): string => `${String(bp / 100).replace('.', ',')}%`;
