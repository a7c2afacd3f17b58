export const texts = {
  'reports.forecast.day': 'Tanggal',
  'reports.forecast.expected': 'Perkiraan',
  'reports.forecast.week': 'seminggu',
  'reports.forecast.total': 'Perkiraan masuk, 7 hari',
  'reports.forecast.how': 'Nilai tengah dari hari yang sama, delapan minggu terakhir.',
  'reports.forecast.none': 'Perkiraan muncul setelah tiga minggu berjualan.',
  'reports.stockValue.none': 'Belum ada barang yang stoknya dihitung.',
};
