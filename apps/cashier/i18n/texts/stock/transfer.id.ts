/**
 * Indonesian texts for sending goods between outlets, and the type source for the English and
 * Chinese tables. The hint warns that sent goods are already in stock, so receiving them again
 * counts them twice.
 */
export const texts = {
  'transfer.to': 'Ke',
  'transfer.sent': 'Dikirim',
  'transfer.left': 'Sisa di sini',
  'transfer.hint': 'Pilih barang yang dikirim, lalu ketik jumlahnya.',
  'transfer.choose': 'Pilih outlet tujuan',
  'transfer.submit': 'Kirim barang',
  'transfer.submitTpl': 'Kirim {n} barang',
  'transfer.doneTpl': '{n} barang sudah masuk stok {outlet}',
  'transfer.mostTpl': 'Di sini hanya ada {quantity}.',
  'transfer.cameTpl': 'Ini kiriman dari {outlet}?',
  'transfer.cameHint': 'Yang ini sudah masuk stok sejak dikirim. Kalau diterima lagi, terhitung dua kali.',
  'transfer.cameYes': 'Ya, sudah masuk',
};
