/*
 * English labels for looking up a piece by serial number, changing its status and entering numbers
 * on receipt.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './serials.id';

/**
 * Of the four statuses, sold has no matching “serial.to” action. The counter picks its plural by
 * {of}, not {n}: 1 of 3 gives “1 of 3 numbers”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'stock.place.serials': 'Serial numbers',
  'serial.lookupHint': 'Scan the number on a piece to see whether it is in stock, sold or returned.',
  'serial.status.in_stock': 'In stock',
  'serial.status.sold': 'Sold',
  'serial.status.returned': 'Returned',
  'serial.status.written_off': 'Written off',
  'serial.soldOnTpl': 'Sold {when}',
  'serial.toSale': 'View sale',
  'serial.to.in_stock': 'Back to stock',
  'serial.to.returned': 'Mark as returned',
  'serial.to.written_off': 'Write off',
  'serial.correct': 'Wrong number',
  'serial.right': 'The right number',
  'receive.lack.serials': 'Serial numbers missing',
  'serial.enter': 'Scan or type a serial number',
  'serial.enteredTpl': '{n} of {of} {of:number|numbers}',
  'serial.removeTpl': 'Delete {serial}',
};
