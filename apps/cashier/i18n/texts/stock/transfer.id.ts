export const texts = {
  'transfer.to': 'Ke',
  'transfer.sent': 'Dikirim',
  'transfer.left': 'Sisa di sini',
  'transfer.hint': 'Pilih barang yang dikirim, lalu ketik jumlahnya.',
  'transfer.choose': 'Pilih outlet tujuan',
  'transfer.submit': 'Kirim barang',
  'transfer.submitTpl': 'Kirim {n} barang',
  'transfer.doneTpl': '{n} barang dikirim ke {outlet}',
  'transfer.mostTpl': 'Di sini hanya ada {quantity}.',
};
