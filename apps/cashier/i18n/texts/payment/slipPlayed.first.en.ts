/*
 * English receipt lines for time played, prepaid time, who served and who gets a tip.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './slipPlayed.first.id';

/**
 * After the colon, {n} carries singular and plural, so 1 reads minute and 5 reads minutes.
 */
export const texts: SameKeys<typeof indonesian> = {
  'slip.played.fromToTpl': '{from} - {to}, {n} {n:minute|minutes}',
  'slip.played.sinceTpl': 'from {from}, {n} {n:minute|minutes}',
  'slip.played.afterPackageTpl': '{n} {n:minute|minutes} past the package',
  'slip.prepaid.minutesTpl': '{n} {n:minute|minutes}',
  'slip.prepaid.hoursTpl': '{n} {n:hour|hours}',
  'slip.prepaid.untilTpl': 'until {day}',
  'slip.servedByTpl': 'Served by {names}',
  'slip.tipForTpl': 'Tip for {name}',
};
