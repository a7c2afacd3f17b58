/*
 * English texts for connecting a device to an outlet, covering removal, a missing outlet, no
 * access, the first connection and a refusal by the server.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './notif.first.id';

/**
 * noOutlet is solved by creating an outlet on the web, outletNotAccessible by asking the owner for
 * access. Keep {code} in the rejected text: it is the one detail the user can pass on to whoever
 * runs the server.
 */
export const texts: SameKeys<typeof indonesian> = {
  'pairing.revoked.title': 'This device was removed',
  'pairing.revoked.body':
    'The owner removed this device from the outlet. To use it again, sign in with the business’s account.',
  'pairing.noOutlet.title': 'No outlet yet',
  'pairing.noOutlet.body': 'Create an outlet on the web first, then try again.',
  'pairing.outletNotAccessible.title': 'This outlet can’t be opened',
  'pairing.outletNotAccessible.body': 'This account has no access to the outlet. Ask the owner for it.',
  'pairing.offlineRequired.title': 'Connect once first',
  'pairing.offlineRequired.body':
    'A new till has to reach the server once. After that it works offline, too.',
  'pairing.offlineRequired.cta': 'Try again',
  'pairing.offlineRequired.checking': 'Checking…',
  'pairing.offlineRequired.auto': 'Goes on by itself once connected.',
  'pairing.rejected.title': 'The till couldn’t be connected',
  'pairing.rejected.bodyTpl':
    'The server refused with code {code}. Try again, or give this code to whoever runs the server.',
  'pairing.signOut': 'Sign out',
};
