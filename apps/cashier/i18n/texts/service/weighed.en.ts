/*
 * English labels for goods charged by weight, keyed like the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './weighed.id';

/**
 * {kg} is the total in bagsTpl but a single bag's weight in removeBagTpl.
 */
export const texts: SameKeys<typeof id> = {
  'weighed.kgTpl': '{kg} kg',
  'weighed.bagsTpl': '{n} bags: {parts} = {kg} kg',
  'weighed.leastTpl': 'charged as {kg} kg',
  'weighed.first': 'Weigh it, then type the weight.',
  'weighed.nextBag': 'Another bag',
  'weighed.removeBagTpl': 'Remove the bag of {kg} kg',
};
