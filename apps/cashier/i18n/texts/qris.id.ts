export const texts = {
  'qris.scan': 'Tamu memindai kode ini',
  'qris.codeA11y': 'Kode QRIS untuk pembayaran ini',
  'qris.waiting': 'Menunggu pembayaran',
  'qris.noAnswer': 'Status belum terbaca. Dicoba lagi sebentar.',
  'qris.check': 'Cek sekarang',
  'qris.again': 'Buat kode baru',
  'qris.partPaidTpl': 'QRIS {amount} sudah masuk. Terima sisanya.',
  'qris.rejected': 'Pembayaran QRIS ditolak.',
  'qris.refunded': 'Uang QRIS dikembalikan ke tamu.',
  'qris.failed': 'Kode QRIS belum bisa dibuat.',
  'qris.notEnded': 'Kode QRIS belum bisa dibatalkan, jadi tamu masih bisa membayarnya. Coba lagi.',
  'error.qrisSettledCloseFailed': 'QRIS sudah masuk, tetapi bon belum tertutup. Tekan lagi untuk menutupnya.',
};
