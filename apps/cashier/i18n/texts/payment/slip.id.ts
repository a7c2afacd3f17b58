/**
 * Indonesian words for the receipt slip and its print jobs, whose keys type the translations.
 */
export const texts = {
  'slip.thanks': 'Terima kasih',
  'slip.taxWithin': 'Termasuk pajak',
  'slip.paidAhead': 'Sudah dibayar',
  'slip.voided': 'PESANAN DIBATALKAN',
  'slip.refundedTpl': 'Dikembalikan {time}',
  'slip.qrHint': 'Pindai untuk struk di ponsel',
  'print.job.receiptTpl': 'Struk {number}',
  'print.job.receiptCopyTpl': 'Struk {number}, lembar {copy} dari {total}',
};
