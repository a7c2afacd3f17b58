/**
 * Indonesian sentences for payment refusals, keyed by error code; the type of the translations is
 * derived from this object. Two of them look alike but differ in scope: one says that some QRIS
 * code is still waiting to be paid, the other that this very bill already has one.
 */
export const texts = {
  'error.code.receiptTokenTaken': 'Alamat struk ini sudah dipakai. Buat struknya lagi.',
  'error.code.gatewayUnreachable': 'Layanan QRIS tidak menjawab. Coba lagi, atau terima dengan cara lain.',
  'error.code.qrisNotSettled': 'Pembayaran QRIS belum masuk.',
  'error.code.qrisChargePending': 'Masih ada QRIS yang menunggu dibayar.',
  'error.code.aggregatorChargeExists': 'Bon ini sudah punya QRIS yang menunggu dibayar.',
  'error.code.noLiveCharge': 'Tidak ada QRIS yang menunggu dibayar.',
  'error.code.paymentAlreadySettled': 'Pembayaran ini sudah masuk, jadi tidak bisa dibatalkan.',
  'error.code.paymentNotFound': 'Pembayaran ini tidak ditemukan.',
  'error.code.midtransDisabled': 'QRIS otomatis belum aktif di outlet ini.',
  'error.code.paymentMethodOff': 'Outlet ini tidak menerima cara bayar itu. Pilih yang lain.',
  'error.code.customMethodNameInvalid': 'Isi nama cara bayarnya.',
  'error.code.customMethodRailInvalid': 'Pilih jenis cara bayarnya.',
};
