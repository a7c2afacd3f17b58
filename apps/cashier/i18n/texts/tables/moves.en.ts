/*
 * English texts for moving a bill to another table and for merging bills, including the choices
 * when the target table is taken or reserved and the messages for failures.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './moves.id';

/**
 * Moving to a taken table asks whether to join a bill there or keep paying apart. The merged
 * message has a direction: {src} ends up on the bill of {dst}, so swapping them would reverse its
 * meaning. The pending toast reports a merge other tills see only after this device connects.
 */
export const texts: SameKeys<typeof indonesian> = {
  'moveTable.title': 'Move table',
  'moveTable.movedTpl': 'Now at table {code}',
  'moveTable.moveFailed': 'Couldn’t move the bill. Try again',
  'moveTable.whichBill': 'Choose the bill that moves',
  'moveTable.takenTpl': 'Table {code} has guests already',
  'moveTable.joinOrApart': 'Choose their bill to join it, or keep paying apart.',
  'moveTable.apart': 'Keep a separate bill',
  'moveTable.reserved.question': 'Table {code} is reserved',
  'moveTable.reserved.moveAnyway': 'Move here anyway',
  'tables.bookedAreHere': 'The guests have arrived',
  'tables.seatOthers': 'For other guests',
  'tables.sitHereAnyway': 'Use this table anyway',
  'merge.title': 'Merge bills',
  'merge.intoTpl': 'Onto the bill of {bill}',
  'merge.countTpl': 'Merge bills: {n}',
  'merge.emptiesTable': 'Their old table becomes free',
  'merge.empty': 'No other bill can be merged',
  'merge.partFailed': 'The bills couldn’t be parted. Try again',
  'merge.failedToast': 'Couldn’t merge the bills. Try again',
  'merge.pendingToast': 'Bills merged. Other tills see it once this device is connected',
  'moveMerge.mergedTpl': '{src} is now on the bill of {dst}',
  'toast.billJoinedTpl': 'Another till merged this bill into {bill}',
  'tables.detail.billsMerge': 'Make it one bill',
};
