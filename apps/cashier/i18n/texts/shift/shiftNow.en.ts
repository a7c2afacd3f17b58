import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftNow.id';

export const texts: SameKeys<typeof id> = {
  'shiftNow.title': 'This shift',
  'shiftNow.countTpl': '{n} {n:sale|sales}',
  'shiftNow.details': 'How it adds up',
  'shiftNow.received': 'Money received',
  'shiftNow.noNewMoney': 'Paid without new money',
};
