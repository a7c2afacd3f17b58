export const texts = {
  'preorderPickup.now': 'Diambil sekarang',
  'preorderPickup.later': 'Belum datang',
  'preorderPickup.dpTpl': 'DP {amount}',
  'preorderPickup.dayTpl': 'siap {day}',
  'preorderPickup.readyTpl': '{n} siap diambil',
  'preorderPickup.notYet': 'Belum datang',
  'preorderPickup.unavailable': 'Barang kosong',
  'preorderPickup.putOff': 'Undur tanggal',
  'preorderPickup.totalTpl': 'Total {n} barang',
  'preorderPickup.gone': '{notas} sudah diserahkan.',
  'preorderPickup.takeDeposit': 'Terima DP',
  'preorderPickup.payAhead': 'Terima uang muka',
};
