export const texts = {
  'weighStep.title': 'Timbang mulai dari',
  'weighStep.hint': 'Angka pertama saat kasir menimbang. Kosongkan untuk yang biasa.',
  'weighStep.usual': 'Seperti biasa',
  'weighKind.sizePricesMissing': 'Isi harga tiap ukuran dalam satuan baru.',
};
