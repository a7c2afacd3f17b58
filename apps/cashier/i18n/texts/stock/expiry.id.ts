/**
 * Indonesian wording for the expiry list and for noting what was thrown away. The hint relies on
 * the list showing what should be sold first at the top.
 */
export const texts = {
  'expiry.windowTpl': '{n} hari ke depan',
  'expiry.pastTpl': 'Lewat {n} hari',
  'expiry.today': 'Hari ini',
  'expiry.leftTpl': '{n} hari lagi',
  'expiry.noneTpl': 'Tidak ada yang kedaluwarsa dalam {n} hari',
  'expiry.hint': 'Yang paling atas jual lebih dulu. Pilih batch untuk mencatat yang dibuang.',
  'expiry.leftOfBatch': 'Sisa batch',
  'expiry.allTpl': 'Semua {quantity}',
  'expiry.submit': 'Buang',
  'expiry.submitTpl': 'Buang {quantity}',
  'expiry.doneTpl': '{name}: {quantity} dicatat terbuang',
};
