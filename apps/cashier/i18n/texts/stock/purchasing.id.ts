/**
 * Indonesian messages for refused purchasing, transfer and supplier bill steps. Overpaid and
 * settled bills have separate texts: the first can be mended with a smaller amount, the second
 * takes no further payment.
 */
export const texts = {
  'error.code.poReceivedBeyondOwed': 'Lebih banyak dari sisa pesanan. Periksa lagi jumlahnya.',
  'error.code.poReceiveStale': 'Pesanan ini baru saja berubah. Periksa lagi, lalu terima.',
  'error.code.batchHasLess': 'Sisa batch ini tidak sebanyak itu.',
  'error.code.transferAboveStock': 'Stok di sini tidak cukup untuk dikirim sebanyak itu.',
  'error.code.transferDestinationInvalid': 'Pilih outlet tujuan yang lain.',
  'error.code.supplierBillOverpaid': 'Jumlahnya lebih dari sisa tagihan ini.',
  'error.code.supplierBillSettled': 'Tagihan ini sudah lunas atau sudah dibatalkan.',
};
