import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './retail.id';

export const texts: SameKeys<typeof indonesian> = {
  'retail.pinGate.errPickManager': 'Pick the manager first.',
  'retail.pinGate.errPinLength': 'Enter the 4-digit PIN.',
  'retail.pinGate.errPinRejected': 'Wrong PIN, or not a manager of this shop.',
  'retail.pinGate.errRequiresOnline': 'This needs a connection. Try again once the till is online.',
  'retail.pinGate.errOfflineExpired': 'The manager has to sign in online on this device first.',
  'retail.pinGate.errOfflineUnavailable':
    "No connection, and this device doesn't know the manager's PIN yet.",
  'retail.pinGate.errLocked': 'Too many wrong PINs. Try again in 5 minutes.',
  'retail.pinGate.errGeneric': 'Not approved yet. Please try again.',
};
