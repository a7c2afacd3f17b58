import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './newOutlet.id';

export const texts: SameKeys<typeof id> = {
  'newOutlet.open': 'Add an outlet',
  'newOutlet.hint': 'Same menu, taxes, ways to pay and rules. Stock begins uncounted.',
  'newOutlet.who': 'Who may work there, too?',
  'newOutlet.submit': 'Open it',
  'newOutlet.openedTpl': '{name} is ready',
  'newOutlet.howTpl': 'On the tablet for it, open your profile, then “Switch outlet”, and choose {name}.',
};
