/**
 * Indonesian texts for delivery app orders, and the table whose keys type the English and Chinese
 * ones. The payment texts stress that the platform transfers the money, so the cashier must not
 * collect it.
 */
export const texts = {
  'ojol.from': 'Pesanan dari',
  'ojol.direct': 'Langsung',
  'ojol.number': 'No. pesanan',
  'ojol.appTotal': 'Total di aplikasi',
  'ojol.appTotalHint': 'Isi kalau lebih murah dari total di kasir. Selisihnya jadi diskon.',
  'ojol.pay.title': 'Pesanan {platform}',
  'ojol.pay.sub': 'Pelanggan sudah membayar di aplikasi.',
  'ojol.pay.note': 'Tidak ada uang yang diterima di kasir. {platform} mentransfernya ke rekening Anda.',
  'ojol.pay.cta': 'Catat {amount} dari {platform}',
  'ojol.toast.back': 'Pesanan {platform} selesai.',
};
