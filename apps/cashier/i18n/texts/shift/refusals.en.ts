import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.shiftNotClosed': 'This shift isn’t closed yet.',
  'error.code.noShiftOpen': 'Open a shift first.',
  'error.code.shiftNotOpen': 'Open a shift first.',
  'error.code.noOpenShiftToSettle': 'There’s no open shift to record this payment in.',
  'error.code.saleNeedsOpenShift': 'Open a shift before selling.',
  'error.code.shiftAlreadyOpen': 'This device already has an open shift.',
  'error.code.outletShiftAlreadyOpen': 'Another device has already opened this outlet’s shift.',
  'error.code.shiftAlreadyClosed': 'This shift is already closed.',
  'error.code.shiftNotFound': 'This shift can’t be found.',
  'error.code.movementNotHappened': 'This is already marked as never happened.',
  'error.code.drawerAlreadyOpen': 'This cash drawer is already open.',
  'error.code.varianceRequiresOverride': 'The cash difference is large. A manager has to approve it.',
  'error.code.openTabsRemain': 'Some bills are still open. Settle them first.',
  'error.code.openTabHasPayment': 'An open bill is partly paid. Settle it first.',
  'error.code.amountImplausible': 'This amount is too large. Please check again.',
  'error.code.backdatedIntoClosedPeriod': 'The date is in a period that’s already closed.',
};
