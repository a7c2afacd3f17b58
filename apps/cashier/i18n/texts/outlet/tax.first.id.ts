/**
 * Names the taxes in Indonesian. PPN_BM is the code, PPnBM the text shown.
 */
export const texts = {
  'tax.code.PAJAK_HIBURAN': 'Pajak hiburan',
  'tax.code.PPN_BM': 'PPnBM',
  'tax.code.PPN': 'PPN',
  'tax.code.PB1': 'PB1',
};
