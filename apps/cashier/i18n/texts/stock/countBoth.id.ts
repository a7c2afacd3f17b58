/**
 * Indonesian wording for counting pieces along with their weight. {label} is the word for one
 * piece and follows "satu", so it must read well after a number.
 */
export const texts = {
  'countBoth.weight': 'Beratnya',
  'countBoth.weighTpl': 'Timbang dulu: belum ada yang tahu berat satu {label}.',
  'countBoth.guessTpl': 'Kira-kira {weight}',
  'countBoth.keepTpl': 'Beratnya tetap {weight}',
  'countBoth.unweighedTpl': 'Timbang dulu supaya ikut dicatat: {names}',
  'countBoth.ask': 'Hitung juga jumlahnya, bukan hanya beratnya?',
  'countBoth.open': 'Mulai',
  'countBoth.dismiss': 'Jangan tawarkan lagi',
};
