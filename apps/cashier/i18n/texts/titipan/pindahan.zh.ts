import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pindahan.id';

export const texts: SameKeys<typeof id> = {
  'pindahan.pill': '旧单 {legacy}',
};
