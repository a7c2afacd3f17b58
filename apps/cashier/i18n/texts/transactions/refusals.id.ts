export const texts = {
  'error.code.paymentNotCorrectable': 'Pembayaran ini tidak bisa diganti caranya.',
  'error.code.orderNotPaid': 'Bon ini belum dibayar.',
  'error.code.orderAlreadyVoided': 'Transaksi ini sudah dibatalkan.',
  'error.code.overpaidAlreadyReturned': 'Kelebihan bayar ini sudah dikembalikan.',
  'error.code.refundAmountChanged': 'Jumlah refund berubah. Periksa lagi, lalu konfirmasi.',
  'error.code.refundNothingToReturn': 'Tidak ada lagi yang bisa dikembalikan.',
  'error.code.refundLineNotFound': 'Item ini tidak ada lagi di transaksi.',
  'error.code.refundKeyReused': 'Refund ini sudah diproses. Muat ulang transaksinya.',
};
