/**
 * Reference wording for failed kitchen tickets. {printer} is the printer tried or offered, {n} the
 * number of tickets waiting, and the last two texts are the first and second tap of dropping one.
 */
export const texts = {
  'kitchen.copy': 'SALINAN',
  'kitchen.tellThem': 'Beri tahu dapur',
  'kitchenPrintFailed.bannerTpl': '{n} tiket dapur belum tercetak',
  'kitchenPrintFailed.open': 'Lihat',
  'kitchenPrintFailed.again': 'Cetak lagi',
  'kitchenPrintFailed.elsewhereTpl': 'Cetak di {printer}',
  'kitchenPrintFailed.printedTpl': 'Tercetak di {printer}',
  'kitchenPrintFailed.failedAgainTpl': '{printer} juga tidak mencetak. Bacakan tiketnya ke dapur.',
  'kitchenPrintFailed.drop': 'Dapur sudah tahu, buang tiket',
  'kitchenPrintFailed.dropSure': 'Ketuk lagi untuk membuang',
};
