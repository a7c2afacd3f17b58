/*
 * Puts a member's tier behind their name in a colour of its own, or nothing for 'reguler'. The
 * word comes from tierText and the colour from inkOf, which both look the raw value up with
 * builtInTier.
 */
import { builtInTier } from '@meradin/domain/customers/tiers';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import type { CashierTheme } from '../../kit/theme/cashierTheme';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { tierText } from './tierText';

/** " · Gold" behind a name. Ordinary members need no word. */
export function TierText({ tier }: { tier: string }) {
  const t = useT();
  const theme = useThemeOnly();
  if (builtInTier(tier) === 'reguler') return null;
  return <Text style={{ color: inkOf(tier, theme) }}> · {tierText(t, tier)}</Text>;
}

/**
 * Bronze shares gold's ink. A tier that builtInTier doesn't know lands in default, so a business's
 * own word is shown in the quieter text colour.
 */
function inkOf(tier: string, theme: CashierTheme): string {
  switch (builtInTier(tier)) {
    case 'gold':
    case 'bronze':
      return theme.tonesGold.fg;
    case 'karyawan':
      return theme.tonesRose.fg;
    case 'korporat':
      return theme.tonesNavy.fg;
    default:
      return theme.textSub;
  }
}
