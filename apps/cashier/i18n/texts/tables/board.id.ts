/**
 * Indonesian texts for the table board, bill printing, and refused waiter codes or floor plans.
 * The English and Chinese tables are declared with this object’s type.
 */
export const texts = {
  'board.more': 'Lainnya tentang meja',
  'board.moreTitle': 'Meja',
  'tables.printBill': 'Cetak bon',
  'tables.whoPays': 'Pilih bon yang dicetak',
  'tables.sinceTpl': 'sejak {time}',
  'error.code.waiterLabelRequired': 'Isi nama pelayannya dulu.',
  'error.code.waiterLabelTaken': 'Sudah ada kode dengan nama itu.',
  'error.code.qrCodeReplaced': 'Kode ini sudah diganti. Muat ulang daftarnya.',
  'error.code.planChanged': 'Denah diubah di perangkat lain.',
  'error.code.invalidPlan': 'Denah ini tidak bisa disimpan. Periksa lagi ruangannya.',
};
