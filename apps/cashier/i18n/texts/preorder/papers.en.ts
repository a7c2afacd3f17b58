import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './papers.id';

export const texts: SameKeys<typeof id> = {
  'preorderNota.ordered': 'Ordered',
  'preorderNota.mates': 'Together with',
  'preorderNota.print': 'Print the slip',
};
