/*
 * Labels kitchen tickets in English, including moved tables, collection times and reprints.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchen.first.id';

/**
 * Capitals mark what a cook must not overlook. With from T1 and to T4, 'movedTpl' reads 'T1 to
 * T4'.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchen.orderNote': 'Order note',
  'kitchen.allergy': 'ALLERGY',
  'kitchen.cancelled': 'CANCELLED',
  'kitchen.moved': 'MOVED',
  'kitchen.movedTpl': '{from} to {to}',
  'kitchen.fetchTpl': 'collect {time}',
  'kitchen.remaining': 'Still to make',
  'kitchen.otherLines': 'Other',
  'print.job.kitchenTpl': 'Kitchen ticket {number}',

  'kitchenPrint.again': 'REPRINT: CHECK FIRST',
};
