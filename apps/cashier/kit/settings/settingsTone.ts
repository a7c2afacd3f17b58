/*
 * Turns the name of a tone into colours for background, text and border. Four tones are ready
 * groups of the theme, the others are put together here.
 */
import type { CashierTheme, ToneGroup } from '../theme/cashierTheme';

export type SettingsTone = 'ink' | 'brand' | 'navy' | 'gold' | 'success' | 'danger';

export function toneTokens(theme: CashierTheme, tone?: SettingsTone): ToneGroup {
  switch (tone) {
    case 'brand':
      return { bg: theme.active, fg: theme.brandText, border: theme.brand };
    case 'navy':
      return theme.tonesNavy;
    case 'gold':
      return theme.tonesGold;
    case 'success':
      return theme.tonesGreen;
    case 'danger':
      return theme.tonesRose;
    // "ink" and no tone at all both end here.
    default:
      return { bg: theme.chip, fg: theme.textSub, border: theme.chipBorder };
  }
}
