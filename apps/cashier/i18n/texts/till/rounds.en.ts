import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rounds.id';

export const texts: SameKeys<typeof indonesian> = {
  'toast.heldSent': 'Sent to the kitchen',
  'toast.roundKeptTpl': '{count} {count:item|items} noted',
  'order.alreadySentTpl': 'Already sent · {n}',
  'place.thenSplit': 'Table first, then split',
  'place.thenPay': 'Table first, then pay',
  'place.thenSend': 'For which table?',
  'place.move': 'Move to which table?',
  'place.whoMoves': 'Is {name} moving to {table}?',
  'place.theyMove': 'Yes, they move',
  'place.orOthers': 'Or is this order for other guests?',
  'discountSheet.apply': 'Apply discount',
  'discountSheet.onlyTime': 'Playing time isn’t included',
  'till.stockZero': 'Stock 0',
};
