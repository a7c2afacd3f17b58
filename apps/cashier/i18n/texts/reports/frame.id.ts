export const texts = {
  'reports.total': 'Total',
  'reports.open': 'Buka',
  'reports.exportTpl': 'Ekspor {period}',
  'reports.seeSales': 'Lihat penjualannya',
  'reports.period.months': 'Bulan apa?',
  'reports.member': 'Pelanggan',
};
