/*
 * English label for opening the receipt from the payment success screen.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './paidSale.id';

/**
 * The key set is typed against the Indonesian table.
 */
export const texts: SameKeys<typeof indonesian> = {
  'paysheet.success.receipt': 'Show receipt',
};
