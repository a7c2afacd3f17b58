import type { CashierTheme, ToneGroup } from '../kit/theme/cashierTheme';

/** As much as a small slip of change never comes to. */
export const VARIANCE_ALERT_MINOR = 50_000;

export function varianceTone(theme: CashierTheme, variance: number): ToneGroup {
  if (variance === 0) return theme.tonesGreen;
  return Math.abs(variance) < VARIANCE_ALERT_MINOR ? theme.tonesGold : theme.tonesRose;
}
