/*
 * English texts for matching newly arrived goods to waiting preorders.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './arrivals.id';

/**
 * {n} picks the noun after the colon: 1 preorder, 3 preorders.
 */
export const texts: SameKeys<typeof id> = {
  'preorderArrivals.title': 'Customers are waiting for these',
  'preorderArrivals.of': '{n} of {all}',
  'preorderArrivals.go': 'Keep for {n} {n:preorder|preorders}',
  'preorderArrivals.done': '{n} {n:preorder|preorders} marked',
  'preorderArrivals.see': 'See them',
};
