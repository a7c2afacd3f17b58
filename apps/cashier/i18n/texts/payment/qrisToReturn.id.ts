/**
 * Indonesian texts for QRIS money owed back to a customer, typing both translations. {number}
 * names the order and {amount} the sum to return.
 */
export const texts = {
  'qrisToReturn.bannerTpl': '{amount} dari QRIS harus dikembalikan ke pelanggan',
  'qrisToReturn.title': 'Uang QRIS yang harus kembali',
  'qrisToReturn.how':
    'Uangnya masuk setelah pesanannya selesai. Kembalikan lewat aplikasi penyedia QRIS, jangan dari laci.',
  'qrisToReturn.done': 'Sudah kembali',
  'qrisToReturn.orderTpl': 'Pesanan {number}',
  'qrisToReturn.nowTpl': 'Pesanan {number} juga dibayar lewat QRIS. Kembalikan {amount} ke pelanggan.',
};
