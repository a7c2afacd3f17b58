/*
 * English texts for ordering goods ahead in the cart, choosing the ready day and splitting the
 * total.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './cart.id';

/**
 * What is due at pickup stands apart from what is paid now.
 */
export const texts: SameKeys<typeof id> = {
  'preorderCart.ask': 'Preorder for {day}',
  'preorderCart.takeOne': 'Take it from the shelf',
  'preorderCart.tile': 'Preorder',
  'preorderCart.make': 'Order it ahead',
  'preorderCart.ready': 'Ready {day}',
  'preorderCart.tag': 'Preorder for {day}. Change',
  'preorderCart.dayTitle': 'When will it be ready?',
  'preorderCart.takeNow': 'Taken now',
  'preorderCart.total': 'Total',
  'preorderCart.later': 'At pickup, {n} {n:preorder|preorders}',
  'preorderCart.now': 'Paid now',
};
