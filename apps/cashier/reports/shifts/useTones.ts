/*
 * Maps the tone names of a verdict to theme colours; the `Record` type demands an entry for each
 * tone.
 */
import type { ToneGroup } from '../../kit/theme/cashierTheme';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Verdict } from './historyRows';

export function useTones(): Record<Verdict['tone'], ToneGroup> {
  const { tonesGreen, tonesRose, tonesGold, tonesSteel } = useThemeOnly();
  return { green: tonesGreen, rose: tonesRose, gold: tonesGold, steel: tonesSteel };
}
