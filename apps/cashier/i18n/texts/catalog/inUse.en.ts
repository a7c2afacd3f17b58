/*
 * English texts that explain why an item can't be deleted for good, by naming what still uses it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './inUse.id';

/**
 * The reasons fill {where}. {n:sale|sales} picks the word by number, so 1 gives “1 sale” and 3
 * gives “3 sales”.
 */
export const texts: SameKeys<typeof id> = {
  'itemRemoval.sheet.usedTpl': 'Still in use: {where}. That is why it can’t be deleted for good.',
  'itemRemoval.reason.salesMany': 'many sales',
  'itemRemoval.reason.sales': '{n} {n:sale|sales}',
  'itemRemoval.reason.stock': 'stock records',
  'itemRemoval.reason.purchases': 'purchases',
  'itemRemoval.reason.recipes': '{n} {n:recipe|recipes}',
  'itemRemoval.reason.pakets': '{n} {n:set|sets}',
  'itemRemoval.reason.stamp': 'stamp cards',
  'itemRemoval.reason.memberships': 'memberships',
  'itemRemoval.reason.sessions': 'session packages',
  'itemRemoval.reason.classes': 'classes',
  'itemRemoval.reason.commissions': 'commission',
  'itemRemoval.reason.bookings': 'bookings',
};
