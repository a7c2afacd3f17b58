export const texts = {
  'tx.more.printSummary': 'Cetak ringkasan',
  'tx.more.shareSummary': 'Bagikan ringkasan',
  'tx.toast.printing': 'Ringkasan dicetak',
  'tx.more.report': 'Laporan penjualan',
};
