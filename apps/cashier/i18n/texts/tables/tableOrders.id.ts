export const texts = {
  'tableOrders.print': 'Cetak ringkasan',
  'tableOrders.print.title': 'Ringkasan belum dibayar',
  'tableOrders.print.tableHeader': 'MEJA {label}',
  'tableOrders.print.noTableHeader': 'TANPA MEJA',
  'tableOrders.print.unsentTag': 'ADA DITAHAN',
  'tableOrders.print.itemsCount': '{n} item',
  'tableOrders.print.totalOrders': '{n} bon',
  'tableOrders.print.empty': 'Semua sudah dibayar',
  'tableOrders.print.summaryOnly': 'Bukan bukti pembayaran',
};
