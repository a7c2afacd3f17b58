/*
 * Writes percentages for people, from plain percents or from hundredths of one.
 */
import type { AppLang } from '../../i18n/lang';

/** "12,3%" in Indonesian, "12.3%" elsewhere. */
export function formatPercent1(percent: number | null | undefined, lang: AppLang): string {
  // A dash keeps a missing figure apart from a real 0%.
  if (percent === null || percent === undefined || !Number.isFinite(percent)) return '—';
  const text = percent.toFixed(1);
  return `${lang === 'ID' ? text.replace('.', ',') : text}%`;
}

/** Hundredths of a percent as people write them: "10", "12,5". */
export const percentDigits = (bp: number): string => String(bp / 100).replace('.', ',');

/**
 * 1250 becomes "12,5%", with a comma in whatever language.
 */
export const percentOfBp = (bp: number): string => `${percentDigits(bp)}%`;
