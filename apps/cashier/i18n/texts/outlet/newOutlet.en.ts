/*
 * Words in English how an outlet is added, who may work there and how a tablet is switched over to
 * it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './newOutlet.id';

/**
 * servicesApart and othersApart mirror each other: each names the businesses that need a separate
 * sign-up. howTpl uses {name} for the new outlet.
 */
export const texts: SameKeys<typeof id> = {
  'newOutlet.open': 'Add an outlet',
  'newOutlet.hint': 'Same menu, taxes, ways to pay and rules. Stock begins uncounted.',
  'newOutlet.servicesApart':
    'Laundries, salons and other services are signed up as a new business, with another phone number or email.',
  'newOutlet.othersApart':
    'Cafés, shops and places to rent are signed up as a new business, with another phone number or email.',
  'newOutlet.who': 'Who may work there, too?',
  'newOutlet.submit': 'Open it',
  'newOutlet.openedTpl': '{name} is ready',
  'newOutlet.howTpl': 'On the tablet for it, open your profile, then “Switch outlet”, and choose {name}.',
  'newOutlet.otherType':
    'If it is another type of business, change it on that tablet before the first sale: Settings › Finish setting up › Type of business.',
};
