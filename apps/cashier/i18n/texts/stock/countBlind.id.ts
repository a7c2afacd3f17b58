/**
 * Indonesian wording for blind stock counts, and the table that types the other two languages.
 */
export const texts = {
  'countBlind.title': 'Opname stok',
  'countBlind.label': 'Hitung tanpa melihat catatan',
  'countBlind.desc':
    'Yang menghitung hanya melihat hitungannya sendiri. Selisihnya baru muncul saat ditinjau.',
  'countBlind.guess': 'Kira-kira beratnya',
  'countBlind.keep': 'Beratnya tetap',
};
