/*
 * Splits the time since a shift's opening into hours and minutes, or gives null without a readable
 * opening time.
 */
import type { AppLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';

/** When the shift began, and how long that is ago. */
export function profileShiftSince(
  openedAt: string | null | undefined,
  nowMs: number,
  locale: AppLocale,
): { time: string; h: number; m: number } | null {
  const opened = Date.parse(openedAt ?? '');
  if (!openedAt || Number.isNaN(opened)) return null;
  // A start in the future counts as 0; 135 minutes become h 2, m 15.
  const minutes = Math.max(0, Math.floor((nowMs - opened) / 60_000));
  return { time: clockAt(openedAt, locale), h: Math.floor(minutes / 60), m: minutes % 60 };
}
