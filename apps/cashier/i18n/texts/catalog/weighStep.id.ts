/**
 * Indonesian wording for the first figure shown at weighing, where empty means the usual one, and
 * for a change of unit that ends prices set for the old one.
 */
export const texts = {
  'weighStep.title': 'Timbang mulai dari',
  'weighStep.hint': 'Angka pertama saat kasir menimbang. Kosongkan untuk yang biasa.',
  'weighStep.usual': 'Seperti biasa',
  'weighKind.sizePricesMissing': 'Isi harga tiap ukuran dalam satuan baru.',
  'weighKind.ends.title': 'Harga lain ikut berakhir?',
  'weighKind.ends.hint': 'Harga ini berlaku untuk satuan yang lama, jadi tidak dipakai lagi:',
  'weighKind.ends.yes': 'Ya, akhiri',
  'weighKind.ends.fromTpl': 'Mulai {time}',
};
