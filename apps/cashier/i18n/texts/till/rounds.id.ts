export const texts = {
  'toast.heldSent': 'Dikirim ke dapur',
  'toast.roundKeptTpl': '{count} item dicatat',
  'order.alreadySentTpl': 'Sudah dikirim · {n} item',
  'place.thenSplit': 'Pilih meja, lalu bagi',
  'place.thenPay': 'Pilih meja, lalu bayar',
  'place.thenSend': 'Untuk meja mana?',
  'place.move': 'Pindah ke meja mana?',
  'discountSheet.apply': 'Pakai diskon',
  'discountSheet.onlyTime': 'Waktu main tidak termasuk',
  'till.stockZero': 'Stok 0',
};
