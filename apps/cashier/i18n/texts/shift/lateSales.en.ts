import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './lateSales.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.cashTerm.inFloat': 'Already in the float',
  'lateSale.title': 'Sales that came in late',
  'lateSale.landedTitle': 'Some sales were sent later',
  'lateSale.besideTitle': 'Another shift ran at the same time',
  'lateSale.besideMoreTpl':
    '{name}’s shift (opened {when}) was running, too. If both use one drawer, it should hold {amount} more.',
  'lateSale.besideLessTpl':
    '{name}’s shift (opened {when}) was running, too. If both use one drawer, it should hold {amount} less.',
  'lateSale.summaryTpl':
    '{n} {n:sale|sales} of earlier shifts only came in now: {total}, {cash} of it in cash.',
  'lateSale.fromTpl': '{n} from the shift that closed {when}.',
  'lateSale.floatNoteTpl': '{amount} was already counted in the float.',
  'lateSale.landedTpl': '{n} {n:sale is|sales are} in the shift that opened {when}.',
  'lateSale.orderTpl': 'In the shift that opened {landed}.',
};
