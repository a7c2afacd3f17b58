export const texts = {
  'shiftNow.title': 'Shift ini',
  'shiftNow.countTpl': '{n} transaksi',
  'shiftNow.details': 'Rincian penjualan',
  'shiftNow.received': 'Uang diterima',
  'shiftNow.noNewMoney': 'Tanpa uang masuk',
};
