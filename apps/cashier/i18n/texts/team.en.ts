import type { SameKeys } from '../dictionaries';
import type { texts as id } from './team.id';

export const texts: SameKeys<typeof id> = {
  'team.panel': 'Team',
};
