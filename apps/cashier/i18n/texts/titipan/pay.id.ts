/**
 * Indonesian payment wording and key type source; {amount} is the remainder, except noCoin's
 * too-small sum.
 */
export const texts = {
  'titipanPay.title': 'Terima pembayaran',
  'titipanPay.of': '{nota}, sisa {amount}',
  'titipanPay.left': 'Sisa {amount}',
  'titipanPay.next': 'Lanjut',
  'titipanPay.done': '{nota}: sisa {amount}',
  'titipanPay.noCoin': '{amount} terlalu kecil untuk tunai. Pakai cara lain, atau bayar saat ambil.',
};
