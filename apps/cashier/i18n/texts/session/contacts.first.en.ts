import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './contacts.first.id';

export const texts: SameKeys<typeof id> = {
  'account.ids.later.phone': 'This number can’t sign you in yet.',
  'account.ids.later.email': 'No link for a forgotten password goes to this address yet.',
  'account.ids.remind.phone': 'Verify your phone number',
  'account.ids.remind.email': 'Verify your email',
  'account.ids.remind.bodyTpl': 'So that {value} still lets you in when you forget your password.',
};
