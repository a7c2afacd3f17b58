export const texts = {
  'closeShift.cashTerm.inFloat': 'Sudah ada di modal awal',
  'lateSale.title': 'Penjualan yang baru terkirim',
  'lateSale.landedTitle': 'Sebagian penjualan terkirim belakangan',
  'lateSale.summaryTpl': '{n} penjualan dari shift sebelumnya baru masuk: {total}, tunai {cash}.',
  'lateSale.fromTpl': '{n} dari shift yang ditutup {when}.',
  'lateSale.floatNoteTpl': '{amount} sudah ikut terhitung di modal awal.',
  'lateSale.landedTpl': '{n} penjualan tercatat di shift yang dibuka {when}.',
};
