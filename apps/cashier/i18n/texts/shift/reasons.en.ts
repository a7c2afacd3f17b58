import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './reasons.id';

export const texts: SameKeys<typeof indonesian> = {
  'reasons.title': 'Reasons',
  'reasons.desc': 'Shown first when a cashier picks a reason',
  'reasons.line_cancel': 'Cancelled items',
  'reasons.pay_out': 'Cash out',
  'reasons.pay_in': 'Cash in',
  'reasons.drop': 'Money moved',
  'reasons.add': 'Add',
  'reasons.new': 'New reason',
  'reasons.removeTpl': 'Remove {name}',
  'reasons.expense': 'Booked as an expense for',
  'reasons.example.line_cancel': 'Such as: wrong table',
  'reasons.example.pay_out': 'Such as: drinking water',
  'reasons.example.pay_in': 'Such as: more change',
  'reasons.example.drop': 'Such as: to the bank',
};
