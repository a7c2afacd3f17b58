import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.promoChanged': 'An offer has changed. Check the total and pay again.',
  'error.code.discountLimitExceeded': 'The discount is over the limit. A manager has to approve it.',
  'error.code.discountCodeWrong': 'Wrong code. Try again.',
  'error.code.discountCodeExpired': 'This code has expired. Ask for a new one.',
  'error.code.discountCodeUsed': 'This code has been used. Ask for a new one.',
  'error.code.discountCodeNotFound': 'This code can’t be found. Ask for a new one.',
  'error.code.discountCodeLocked': 'The code is locked after too many wrong tries. Ask for a new one later.',
  'error.code.ownerNotReachable': 'No owner can be sent a message yet. Use a manager’s PIN.',
  'error.code.presetNameConflict': 'This name is taken. Choose another.',
};
