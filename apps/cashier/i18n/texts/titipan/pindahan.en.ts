import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pindahan.id';

export const texts: SameKeys<typeof id> = {
  'pindahan.pill': 'Old ticket {legacy}',
  'pindahan.title': 'Move old tickets in',
  'pindahan.hint': 'Written on paper before you had this till',
  'pindahan.number': 'Number on the old ticket',
  'pindahan.name': 'Customer’s name',
  'pindahan.phone': 'Phone number',
  'pindahan.contents': 'What was left?',
  'pindahan.rest': 'Left to pay',
  'pindahan.save': 'Save & next',
  'pindahan.same': 'Already here: {nota} {name}',
};
