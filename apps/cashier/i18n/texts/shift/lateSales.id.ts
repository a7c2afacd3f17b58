export const texts = {
  'closeShift.cashTerm.inFloat': 'Sudah ada di modal awal',
  'lateSale.title': 'Penjualan yang baru terkirim',
  'lateSale.landedTitle': 'Sebagian penjualan terkirim belakangan',
  'lateSale.besideTitle': 'Ada shift lain pada waktu yang sama',
  'lateSale.besideMoreTpl':
    'Shift {name} (dibuka {when}) juga berjalan. Kalau lacinya sama, isinya seharusnya {amount} lebih banyak.',
  'lateSale.besideLessTpl':
    'Shift {name} (dibuka {when}) juga berjalan. Kalau lacinya sama, isinya seharusnya {amount} lebih sedikit.',
  'lateSale.summaryTpl': '{n} penjualan dari shift sebelumnya baru masuk: {total}, tunai {cash}.',
  'lateSale.fromTpl': '{n} dari shift yang ditutup {when}.',
  'lateSale.floatNoteTpl': '{amount} sudah ikut terhitung di modal awal.',
  'lateSale.landedTpl': '{n} penjualan tercatat di shift yang dibuka {when}.',
  'lateSale.orderTpl': 'Tercatat di shift yang dibuka {landed}.',
};
