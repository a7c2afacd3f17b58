/*
 * English wording for approval by a manager's or owner's PIN: picking the approver and reason,
 * refusals, and what is still possible without internet. The prompts are spread over three key
 * prefixes, so searching for "approval." alone misses some.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './approval.first.id';

/**
 * untilTpl gives the time up to which PINs work offline, signInTpl asks a named person to sign in
 * online again, and noneSeen covers a device where no manager has signed in.
 */
export const texts: SameKeys<typeof id> = {
  'rental.pin.title': 'Manager approval',
  'rental.pin.errReason': 'Pick a reason first.',
  'qrTables.pin.errors.pickManager': 'Pick who approves first.',
  'qrTables.pin.errors.pinLength': 'Enter the 4-digit PIN.',
  'qrTables.pin.errors.pinRejected': 'Not approved yet. Please try again.',
  'approval.who': 'Who approves?',
  'approval.pin': 'Approver’s PIN',
  'approval.pinOfTpl': '{name}’s PIN',
  'approval.reason': 'Reason',
  'approval.confirm': 'Approve',
  'approval.noManagers': 'There is no manager or owner here who can approve.',
  'approval.askOwner': 'Ask the owner to approve',
  'approval.askOwnerOffline': 'Ask the owner: needs internet',
  'approval.cancelLineTpl': 'Cancel {name}',
  'approval.cancelLine': 'Yes, cancel it',
  'approval.nobodyMay': 'Nobody here may approve this yet.',
  'approval.untilTpl': 'Without internet, the PIN of {names} works until {time}.',
  'approval.signInTpl':
    'Who can approve: {names}. Connect to the internet and let one of them sign in here once, then their PIN works again.',
  'approval.noneSeen':
    'No manager has signed in on this device yet. Without internet nothing can be approved.',
};
