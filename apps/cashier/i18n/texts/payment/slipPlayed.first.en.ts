import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './slipPlayed.first.id';

export const texts: SameKeys<typeof indonesian> = {
  'slip.played.fromToTpl': '{from} - {to}, {n} minutes',
  'slip.played.sinceTpl': 'from {from}, {n} minutes',
  'slip.played.afterPackageTpl': '{n} minutes past the package',
};
