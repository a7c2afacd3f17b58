import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './split.id';

export const texts: SameKeys<typeof id> = {
  'preorderSplit.title': 'Take some of it now',
  'preorderSplit.howMany': 'Picked up now, of {all}',
  'preorderSplit.bill': 'Price of {n} {n:item|items}',
  'preorderSplit.paid': 'Paid by the deposit',
  'preorderSplit.due': 'Still to pay',
  'preorderSplit.stays': 'Deposit for the rest',
  'preorderSplit.go': 'Make a slip for {n} {n:item|items}',
  'preorderSplit.terms':
    'The deposit pays these in full. If they are cancelled or never fetched, all of it goes back.',
  'preorderSplit.again': 'No answer yet. Try again with the same number.',
};
