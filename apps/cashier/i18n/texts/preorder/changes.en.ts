/*
 * English texts for changing a preorder: its ready date, size, quantity, measurements or price.
 * The outcome depends on what was already paid.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './changes.id';

/**
 * With 50,000 paid, a new price of 70,000 leaves 20,000 to pay, while 40,000 means 10,000
 * overpaid, to be given back at pickup.
 */
export const texts: SameKeys<typeof id> = {
  'preorderDate.title': 'Change the ready date',
  'preorderDate.save': 'Ready {day}',
  'preorderDate.done': '{nota} will be ready {day}',
  'preorderSwap.title': 'Change size or quantity',
  'preorderSwap.pick': 'Choose the size',
  'preorderSwap.go': 'Change to {size}',
  'preorderSwap.now': 'Ordered',
  'preorderSwap.there': '{n} here',
  'preorderSwap.none': 'Has to come first',
  'preorderSwap.done': '{nota} is now {size}, {amount} left to pay',
  'preorderSwap.back': '{nota} is now {size}. Overpaid by {amount}, give it back at pickup.',
  'preorderSwap.countTitle': 'Change the quantity',
  'preorderSwap.howMany': 'How many',
  'preorderSwap.count': 'Change how many',
  'preorderPiece.title': 'Measure again or change the price',
  'preorderPiece.done': '{nota} changed, {amount} left to pay',
  'preorderPiece.back': '{nota} changed. Overpaid by {amount}, give it back at pickup.',
};
