export const texts = {
  'closeShift.cashTerm.inFloat': 'Sudah ada di modal awal',
  'lateSale.title': 'Penjualan yang baru terkirim',
  'lateSale.besideTitle': 'Ada shift lain pada waktu yang sama',
  'lateSale.besideTpl':
    'Shift {name}, dibuka {when}: tunai {amount}. Kalau lacinya sama, selisih laci dari situ.',
  'lateSale.summaryTpl': '{n} penjualan dari shift sebelumnya baru masuk: {total}, tunai {cash}.',
  'lateSale.fromTpl': '{n} dari shift yang ditutup {when}.',
  'lateSale.floatNoteTpl': '{amount} sudah ikut terhitung di modal awal.',
  'lateSale.landedTpl': '{n} penjualan tercatat di shift yang dibuka {when}.',
};
