/*
 * English texts for a till that can't go on: the business is closed, the account is switched off
 * or moved, or the app has no https server address.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './closed.first.id';

/**
 * After a new check, "closed" means the business is still shut and "unknown" that the check
 * couldn't be made. "Not sent yet: {n}" reads equally well for 1 and 5.
 */
export const texts: SameKeys<typeof id> = {
  'closedBusiness.title': 'This business is closed',
  'closedBusiness.titleTpl': '{name} is closed',
  'closedBusiness.body':
    'The till stops until the business is open again. If this is a mistake, ask its owner.',
  'closedBusiness.unsentTpl': 'Not sent yet: {n}',
  'closedBusiness.unsentHint':
    'It all stays safe on this device and is sent by itself once the business is open again.',
  'closedBusiness.again': 'Check again',
  'closedBusiness.signOut': 'Sign out',
  'closedBusiness.closed': 'Still closed.',
  'closedBusiness.unknown': 'Can’t check right now. Look at the internet connection and try again.',
  'session.removed': '{name}’s account is switched off. Others can sign in with their own PIN.',
  'session.moved': '{name} works at another outlet now. Others can sign in with their own PIN.',
  'pairing.apiUnset.body':
    'This app was built without the secure (https) address of its server. Install a version that has one.',
};
