/*
 * English warnings before a sign-in deletes the previous account's unsent data, together with PIN
 * lock messages and the names of staff roles.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './session.first.id';

/**
 * The role keys are Indonesian words used as identifiers, so just their values are translated.
 * Putting {n} in brackets keeps the warnings right for 1 and for 5 without a plural form.
 */
export const texts: SameKeys<typeof id> = {
  'signOutGuard.loginTitle': 'Some work hasn’t been sent',
  'signOutGuard.loginTitleTpl': 'Unsent data ({n})',
  'signOutGuard.loginBody':
    'This device still keeps data of the previous account ({n}), such as sales, that hasn’t reached the server. If you go on, it is deleted.',
  'signOutGuard.loginBookings': 'Bookings made without internet ({n}) are deleted as well.',
  'signOutGuard.loginDiscard': 'Delete and sign in',
  'signOutGuard.loginDiscardTpl': 'Delete it ({n}) and sign in',
  'signOutGuard.loginCancel': 'Cancel and keep them',
  'signOutGuard.keepQueue': 'Keep it on this device',
  'pinLock.daily': 'The PIN is locked until tomorrow after too many wrong tries.',
  'pinLock.waitTpl': 'Too many wrong tries. Try again in {min} min.',
  'staffRole.pemilik': 'Owner',
  'staffRole.manajer': 'Manager',
  'staffRole.kasir': 'Cashier',
  'staffRole.pelayan': 'Waiter',
  'staffRole.dapur': 'Kitchen',
  'staffRole.barista': 'Barista',
  'staffRole.belumDiatur': 'Role not set',
  'role.akunting': 'Accountant',
};
