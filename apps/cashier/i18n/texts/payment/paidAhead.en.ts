/*
 * Tells the cashier in English where money paid ahead goes when it is given back, with one
 * sentence for each kind of destination.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './paidAhead.id';

/**
 * aggregator_returnedTpl is in the past tense because that money has already gone back. byTpl is
 * the general form and takes the {method} as a slot.
 */
export const texts: SameKeys<typeof indonesian> = {
  'paidAhead.saldoTpl': '{amount} goes back to the member’s balance',
  'paidAhead.pointsTpl': '{amount} goes back as points',
  'paidAhead.bonTpl': '{amount} comes off what they owe',
  'paidAhead.stampTpl': '{amount} goes back to the stamp card',
  'paidAhead.railTpl': '{amount} stays on the voucher',
  'paidAhead.aggregator_returnedTpl': '{amount} has gone back by QRIS',
  'paidAhead.byTpl': '{amount} goes back by {method}',
  'paidAhead.pinTpl': '{amount} goes back to the customer. A manager agrees with their PIN.',
  'paidAhead.asItCame': 'As it was paid',
  'paidAhead.inCash': 'Give back in cash',
  'paidAhead.noCash': 'No cash leaves the drawer',
  'paidAhead.changed': 'The bill changed at another till. Check again what goes back',
};
