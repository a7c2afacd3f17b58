import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './closeVoids.id';

export const texts: SameKeys<typeof indonesian> = {
  'closeVoids.approvePartTpl': 'Open bills that are cancelled with it: {n}.',
};
