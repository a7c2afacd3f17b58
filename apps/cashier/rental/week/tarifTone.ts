import type { CashierTheme } from '../../kit/theme/cashierTheme';

/** Tariffs are told apart by the order in which they were made. */
export function tarifTone(theme: CashierTheme, index: number) {
  const tones = [theme.tonesNavy, theme.tonesGreen, theme.tonesGold, theme.tonesViolet, theme.tonesSteel];
  return tones[Math.max(0, index) % tones.length]!;
}
