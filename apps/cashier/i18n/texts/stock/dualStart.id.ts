/**
 * Indonesian wording for starting to count pieces of an item. Leaving the weight empty keeps the
 * recorded one, as weightHint explains.
 */
export const texts = {
  'dual.start.titleTpl': 'Hitung jumlah {name}',
  'dual.start.hint': 'Stoknya lalu menunjukkan jumlah dan beratnya.',
  'dual.start.piecesTpl': 'Ada berapa {label} sekarang?',
  'dual.start.weight': 'Beratnya',
  'dual.start.weightHint': 'Kosongkan kalau berat yang tercatat masih benar.',
  'dual.start.weightNeeded': 'Timbang semuanya sekali ini.',
  'dual.start.cta': 'Mulai hitung',
};
