/*
 * English wording for the list of received goods, where a mistyped price or quantity is corrected
 * or goods go back to the supplier. A return then asks how the money is settled: off the amount
 * due, as cash into the drawer, or outside the till. Further questions cover cash from the drawer
 * that was noted wrongly and bills already paid beyond the new amount.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './deliveries.id';

/**
 * In overTpl, {owed} and {rest} split the value of the return: goods worth 300 with 200 still owed
 * read "Only 200 is still owed" and ask about the other 100. In paidTpl, {more} is the part of
 * {paid} above the bill: 500 paid on a bill now at 400 is 100 too much.
 */
export const texts: SameKeys<typeof id> = {
  'stock.place.deliveries': 'Deliveries',
  'deliveries.hint':
    'Mistyped a price or quantity? Pick the item and put it right. Damaged or wrong goods can go back to the supplier.',
  'deliveries.none': 'Nothing has been received yet.',
  'deliveries.fromTpl': 'From {outlet}',
  'deliveries.owedTpl': '{amount} not paid yet',
  'deliveries.returnedTpl': '{quantity} returned',
  'deliveries.about': 'Stock, the amount due and the profit on what was sold are worked out again.',
  'deliveries.save': 'Save',
  'deliveries.savedTpl': '{name} corrected',
  'deliveries.waitAgainTpl': 'Not enough for preorder {who}: it waits for its goods again',
  'deliveries.return': 'Return to supplier',
  'deliveries.returnTpl': 'Return {quantity}',
  'deliveries.back': 'Going back',
  'deliveries.stays': 'Stays here',
  'deliveries.choose': 'What about the money?',
  'deliveries.settles.bill': 'Take off the amount due',
  'deliveries.settles.drawer': 'Cash into the drawer',
  'deliveries.settles.nothing': 'Not through the till',
  'deliveries.transferredBack': 'Did they transfer the money back? Correct the transfer under “Spending”.',
  'deliveries.backTpl': '{quantity} {name} returned',
  'deliveries.overTpl': 'Only {owed} is still owed to this supplier. What about the other {rest}?',
  'deliveries.cash.askTpl': '{amount} was written down as taken from the drawer. How much was really taken?',
  'deliveries.cash.ask': 'Was the money from the drawer for these goods mistyped as well?',
  'deliveries.cash.wrong': 'Yes, correct it too',
  'deliveries.cash.right': 'No, the money is right',
  'deliveries.paidTpl':
    '{paid} of the bill is paid already, {more} too much. Written down wrong, or was it returned? Correct it under Spending first.',
  'deliveries.batch': 'Wrong date or batch code? Set the quantity to 0, then receive it again.',
  'deliveries.numbered':
    'Each piece has its own number, so the quantity isn’t typed. Mistyped a number? Put it right under Stock, Serial numbers.',
  'deliveries.notListed':
    'Number missing here? Scan it first under Stock, Serial numbers, then press “Mark as returned”.',
};
