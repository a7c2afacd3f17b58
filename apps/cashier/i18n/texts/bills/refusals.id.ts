/**
 * Indonesian messages that a cashier reads when an action on a bill is refused, keyed by error
 * code. This object is also the reference table: the Chinese one takes its type from it, so a key
 * renamed here has to be renamed there too. Two codes about changed totals share one text, because
 * the way out is the same: reload the bill and try again. The ordersNotParted text quotes two
 * button labels, “Bagi bon” and “Per item”, and has to follow them if they are reworded.
 */
export const texts = {
  'error.code.orderAlreadyClosed': 'Bon ini sudah dibayar.',
  'error.code.newerWord': 'Setelah itu ada yang mengubahnya lagi di perangkat lain.',
  'error.code.billWentOn': 'Tamunya masih memesan atau membayar setelah itu.',
  'error.code.orderNotOpen': 'Bon ini sudah ditutup.',
  'error.code.ordersNotParted': 'Bonnya sudah berubah. Bagi saja saat bayar: “Bagi bon”, lalu “Per item”.',
  'error.code.ordersNotMergeable':
    'Tamu di bon ini sudah mulai bayar sendiri-sendiri. Selesaikan dulu pembayarannya.',
  'error.code.courseAlreadyFired': 'Hidangan ini sudah dikirim ke dapur.',
  'error.code.cancelQuantityTooLarge': 'Jumlah yang dibatalkan terlalu banyak. Muat ulang bonnya.',
  'error.code.quantityFraction':
    'Ada item yang dijual per buah dengan jumlah pecahan. Hapus dari pesanan, lalu masukkan lagi.',
  'error.code.lineTotalsMismatch': 'Total bon berubah. Muat ulang bon, lalu coba lagi.',
  'error.code.grandTotalUnderstated': 'Total bon berubah. Muat ulang bon, lalu coba lagi.',
  'error.code.paymentSumMismatch': 'Jumlah bayar tidak cocok dengan total bon. Periksa lagi, ya.',
  'error.code.tabOverpaidNonCash': 'Bon ini kelebihan bayar nontunai. Kembalikan selisihnya dulu.',
  'error.code.billChargesDiffer':
    'Harga atau pajaknya baru saja berubah. Cek total barunya, lalu terima lagi.',
  'error.code.splitChildHasPayment': 'Bagian ini sudah dibayar, jadi tidak bisa digabung lagi.',
  'error.code.splitLineNotFound': 'Barang ini sudah tidak ada di bon.',
  'error.code.amountTooLarge': 'Jumlahnya terlalu besar. Periksa angkanya.',
};
