/*
 * Turns general error codes into English sentences for the person at the till. Blank lines part
 * them into four groups: connection, input and recording; accounts, devices and outlets; PINs and
 * manager approval; and device permissions. error.generic carries no code and suits a failure that
 * has no text of its own. No sentence has a slot, so each can be shown without any data from the
 * error. Codes about customers, vouchers and balances have their texts in the customers tables
 * instead.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './error.first.id';

/**
 * Some texts state rules that must match the behaviour behind them: managerPinLocked names 5
 * minutes, pinLockedDaily lasts until tomorrow, and offline approval needs a PIN used on this
 * device while online and checked within about a day. storageFull and duplicateRequest differ in
 * what matters most to a cashier: the first says nothing is recorded yet, so trying again is
 * right, the second that the entry already exists. Codes with the same advice repeat a sentence,
 * as invalidRequest and validationFailed do, and keep separate keys.
 */
export const texts: SameKeys<typeof id> = {
  'error.generic': 'Something went wrong. Please try again.',
  'error.code.network': 'Can’t reach the server. Check the connection and try again.',
  'error.code.timeout': 'The server took too long to answer. Please try again.',
  'error.code.internalError': 'The server has a problem. Try again in a moment.',
  'error.code.notFound': 'This is no longer there. Refresh and try again.',
  'error.code.invalidRequest': 'Something isn’t filled in right. Please check again.',
  'error.code.validationFailed': 'Something isn’t filled in right. Please check again.',
  'error.code.tooLarge': 'Too large to send. Try something smaller.',
  'error.code.storageFull':
    'The server’s disk is full, so this isn’t recorded yet. Free some space on the server’s computer and try again.',
  'error.code.numberTooLarge': 'That number is too large. Please check it.',
  'error.code.foreignOrigin':
    'This page was opened from an unknown address. Open the till at its own address.',
  'error.code.wrongBearer': 'This needs a sign-in with the account, not a PIN or a device.',
  'error.code.nameRequired': 'Enter a name first.',
  'error.code.tenantNameRequired': 'Enter the name of the business first.',
  'error.code.rateLimited': 'Too many tries. Wait a moment and try again.',
  'error.code.tooManyAttempts': 'Too many attempts. Wait a few minutes and try again.',
  'error.code.clientEventIdReused': 'This clashes with another entry. Please start over.',
  'error.code.duplicateRequest': 'This has already been recorded.',

  'error.code.forbidden': 'This account isn’t allowed to do that.',
  'error.code.capabilityDenied': 'This role can’t do that. Ask a manager or the owner.',
  'error.code.signInRequired': 'Please sign in first.',
  'error.code.sessionExpired': 'Your session has ended. Please sign in again.',
  'error.code.staffSessionExpired': 'Your till session has ended. Enter your PIN again.',
  'error.code.invalidCredentials': 'Wrong email, phone number or password.',
  'error.code.invalidCurrentPassword': 'The current password is wrong.',
  'error.code.noPasswordSet': 'This account has no password yet. Set one first.',
  'error.code.phoneNotVerified': 'This phone number isn’t verified yet.',
  'error.code.invalidPhone': 'This phone number isn’t right.',
  'error.code.emailMalformed': 'That email address isn’t right. Example: name@shop.com',
  'error.code.userArchived': 'This staff account is switched off. Contact the owner.',
  'error.code.businessSuspended': 'This business is suspended. Contact the owner.',
  'error.code.deviceRevoked': 'This device was removed from the outlet. Connect it again.',
  'error.code.deviceSessionExpired': 'This device has to be connected to the outlet again.',
  'error.code.pairingCodeInvalid': 'The code is wrong or has expired. Ask for a new one.',
  'error.code.personRequired': 'Please sign in as a staff member first.',
  'error.code.tenantForbidden': 'This account has no access to that business.',
  'error.code.outletNotAccessible': 'This account has no access to that outlet.',
  'error.code.noOutlet': 'This business has no outlet yet.',
  'error.code.outletRequired': 'Choose an outlet first.',

  'error.code.wrongPin': 'Wrong PIN. Try again.',
  'error.code.currentPinWrong': 'The current PIN is wrong.',
  'error.code.pinLockedDaily': 'This PIN is locked until tomorrow after too many wrong tries.',
  'error.code.managerPinRejected': 'Wrong manager PIN, or the role isn’t enough.',
  'error.code.managerPinLocked': 'Too many PIN attempts. Try again in 5 minutes.',
  'error.code.managerPinLockedOffline':
    'Too many PIN attempts while offline. This person has to approve once while the till is online.',
  'error.code.managerOfflineUnavailable':
    'No connection. This person can approve offline only after using their PIN on this device while online.',
  'error.code.managerOfflineExpired':
    'This person’s PIN was last checked more than a day ago. Connect to the internet to approve.',
  'error.code.managerRequiresOnline': 'This approval needs a connection.',
  'error.code.managerOverrideRequired': 'A manager has to approve this.',
  'error.code.managerOverrideInvalid':
    'The manager’s approval is no longer valid. Ask them to enter their PIN again.',
  'error.code.overrideNotManager': 'Only a manager or the owner can approve this.',
  'error.code.elevationRequired': 'A manager has to approve this.',
  'error.code.approverNotAllowed': 'This person can’t approve that.',

  'error.code.cameraPermissionDenied': 'Allow camera access in the device’s settings.',
  'error.code.storagePermissionDenied': 'Allow photo access in the device’s settings.',
};
