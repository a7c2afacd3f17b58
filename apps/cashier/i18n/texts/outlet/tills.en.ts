/*
 * Words the tills panel in English: the automatic lock, the list of connected devices, and the
 * steps for removing one. The removal texts explain when the lock takes hold, what becomes of
 * unsent sales and how to come back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './tills.id';

/**
 * {n:sale is|sales are} carries two forms, singular first: 1 gives “1 sale is only on this
 * device”, 3 gives “3 sales are”. The 30 minutes are typed into autoLockOn and must match the real
 * delay.
 */
export const texts: SameKeys<typeof id> = {
  'tills.panel': 'Tills',
  'settings.sub.tills': 'Automatic lock, and lost devices',
  'tills.autoLock': 'Lock this device automatically',
  'tills.autoLockOn': 'The till asks for a PIN again after 30 minutes without a touch.',
  'tills.autoLockOff': 'The till stays open, whoever holds it.',
  'tills.title': 'Connected devices',
  'tills.desc': 'A tablet was lost or sold? Remove it here, and nobody can sell with it.',
  'tills.tablet': 'Tablet',
  'tills.phone': 'Phone',
  'tills.browser': 'Browser',
  'tills.here': 'This device',
  'tills.seenTpl': 'Last used {when}',
  'tills.remove': 'Remove',
  'tills.removeTitle': 'Remove this device?',
  'tills.removeNow': 'It locks at once, or as soon as it is online.',
  'tills.removeSales': 'Sales that it hasn’t sent yet stay on it, and are sent when it is used again.',
  'tills.removeBack': 'To use it again, sign in there with your email or phone number and password.',
  'tills.versionTpl': 'version {version}',
  'tills.unsentTpl': '{n} unsent',
  'tills.removeUnsentTpl':
    '{n} {n:sale is|sales are} only on this device. Connect it to the internet first, so that they are sent.',
  'tills.outdated': 'Update these tills first',
  'tills.outdatedDesc':
    'Their program doesn’t know this feature yet. Update them, or remove those that nobody uses.',
  'tills.removeUnknown': 'Nobody knows yet whether this device still has unsent sales.',
  'tills.removeAgree': 'I understand, remove it anyway',
};
