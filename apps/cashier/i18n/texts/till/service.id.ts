export const texts = {
  'order.itemCountTplJasa': '{n} item',
  'till.searchJasa': 'Cari layanan',
  'till.notFoundTplJasa': 'Tidak ada layanan dengan “{query}”',
  'till.emptyMenuJasa': 'Belum ada layanan di sini',
  'order.emptyJasa': 'Ketuk layanan di daftar',
  'order.clearJasa': 'Kosongkan pesanan',
  'order.clearedJasa': 'Pesanan dikosongkan',
  'order.showJasa': 'Lihat pesanan',
  'openItem.namePlaceholderJasa': 'Nama layanannya',
  'lineNote.placeholderJasa': 'Catatan untuk layanan ini',
  'promo.whyJasa': 'Alasan, misalnya selesai terlambat',
};
