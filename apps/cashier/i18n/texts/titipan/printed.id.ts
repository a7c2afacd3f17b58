/**
 * Indonesian wording after saving a drop-off, typing the other languages. reprintQueued confirms a
 * new print of {nota}; reprintBusy says the earlier one is still running, so the two must not read
 * alike.
 */
export const texts = {
  'titipanPrinted.repriced': 'Harganya berubah. Cetak ulang notanya.',
  'titipanPrinted.saved': 'Tersimpan',
  'titipanPrinted.savedUnpaid': 'Tersimpan, belum dibayar',
  'titipanPrinted.printing': 'Nota sedang dicetak',
  'titipanPrinted.noPrinter': 'Belum ada printer. Tulis nomornya di kantong.',
  'titipanPrinted.noPrinterPlate': 'Belum ada printer. Beri tahu pelanggan nomornya.',
  'titipanPrinted.again': 'Cetak ulang',
  'titipanPrinted.next': 'Titipan baru',
  'titipanPrinted.reprintQueued': 'Nota {nota} dicetak lagi',
  'titipanPrinted.reprintBusy': 'Nota {nota} masih dicetak',
};
