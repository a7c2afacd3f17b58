/*
 * Names the taxes in English. The part after tax.code is the code itself, capitals and underscore
 * included.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tax.first.id';

export const texts: SameKeys<typeof indonesian> = {
  'tax.code.PAJAK_HIBURAN': 'Entertainment tax',
  'tax.code.PPN_BM': 'Luxury tax',
  'tax.code.PPN': 'VAT',
  'tax.code.PB1': 'Restaurant tax',
};
