/*
 * Names the taxes in Chinese; the codes in the keys stay untranslated.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './tax.first.id';

export const texts: SameKeys<typeof indonesian> = {
  'tax.code.PAJAK_HIBURAN': '娱乐税',
  'tax.code.PPN_BM': '奢侈品税',
  'tax.code.PPN': '增值税',
  'tax.code.PB1': '餐饮税',
};
