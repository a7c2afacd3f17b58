import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './visit.id';

export const texts: SameKeys<typeof id> = {
  'preorderVisit.title': 'Pre-order',
  'preorderVisit.name': 'Name',
  'preorderVisit.phone': 'Phone number',
  'preorderVisit.deposit': 'Deposit',
  'preorderVisit.minimum': 'At least {amount}',
  'preorderVisit.pay.full': 'In full',
  'preorderVisit.pay.deposit': 'Deposit',
  'preorderVisit.pay.pickup': 'At pickup',
  'preorderVisit.taken': 'Goods taken now',
  'preorderVisit.rest': 'Left for the pickup',
  'preorderVisit.goOn': 'Go on to pay',
  'preorderVisit.order': 'Order now',
  'preorderVisit.nameFirst': 'Enter the name first',
  'preorderVisit.more': 'The deposit is too low',
  'preorderVisit.terms.fee': 'Cancelling costs {amount}.',
  'preorderVisit.terms.feePct': 'Cancelling costs {pct}%.',
  'preorderVisit.terms.free': 'Cancelling is free.',
  'preorderVisit.terms.forfeit': 'The deposit is lost if not picked up within {n} days.',
  'preorderVisit.terms.gone': 'If we can’t get it, the money goes back.',
};
