/*
 * English wording for the expiry list and for noting batches that were thrown away, with column
 * headings and totals by value.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './expiry.id';

/**
 * Days are worded by three keys, and {n} carries no sign: three days after the date reads "3d
 * past", the day itself "Today", five days before it "5d left".
 */
export const texts: SameKeys<typeof id> = {
  'expiry.windowTpl': '{n} days',
  'expiry.worthTpl': 'Worth {amount}',
  'expiry.total': 'Total',
  'expiry.column.item': 'Item',
  'expiry.column.sku': 'SKU',
  'expiry.column.batch': 'Batch',
  'expiry.column.date': 'Expires',
  'expiry.column.left': 'Left',
  'expiry.column.value': 'Value',
  'expiry.column.days': 'Days left',
  'expiry.pastTpl': '{n}d past',
  'expiry.today': 'Today',
  'expiry.leftTpl': '{n}d left',
  'expiry.noneTpl': 'Nothing expires within {n} days',
  'expiry.hint':
    'Don’t sell what is past its date. Of the rest, sell what stands on top first. Choose a batch to note what was thrown away.',
  'expiry.leftOfBatch': 'Left of the batch',
  'expiry.allTpl': 'All {quantity}',
  'expiry.submit': 'Throw away',
  'expiry.submitTpl': 'Throw away {quantity}',
  'expiry.doneTpl': '{name}: {quantity} noted as thrown away',
};
