/**
 * Indonesian receipt thanks and print job names, such as "Struk 12, lembar 2 dari 3".
 */
export const texts = {
  'slip.thanks': 'Terima kasih',
  'print.job.receiptTpl': 'Struk {number}',
  'print.job.receiptCopyTpl': 'Struk {number}, lembar {copy} dari {total}',
};
