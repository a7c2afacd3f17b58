/**
 * Indonesian wording for the number pad. The dot warning matters here, as Indonesian writes
 * thousands with a dot.
 */
export const texts = {
  'pin.clear': 'Hapus',
  'pin.backspace': 'Hapus satu angka',
  'pad.comma': 'Koma',
  'pad.sign': 'Ubah tanda plus atau minus',
  'pad.dotIsComma': 'Titik dibaca sebagai koma. Untuk ribuan, ketik angkanya saja.',
  'phone.itemEditor.bahan.use': 'Pakai',
  'pad.next': 'Lanjut',
  'pad.mostTpl': 'Paling banyak {most}',
  'pad.count': 'Jumlah',
};
