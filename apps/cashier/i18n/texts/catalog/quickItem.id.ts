/**
 * Indonesian wording for adding an item or day pass, or using a scanned barcode for an item
 * already listed. {code}, {name} and {item} are slots, not words to translate.
 */
export const texts = {
  'quickItem.title': 'Item baru',
  'quickItem.dayPass': 'Tiket harian baru',
  'quickItem.open': 'Tambah item baru',
  'quickItem.barcodeTpl': 'Barcode {code}',
  'quickItem.price': 'Harga jual',
  'quickItem.add': 'Tambah',
  'quickItem.addAnyway': 'Tetap tambah',
  'quickItem.giveCode': 'Sudah ada di daftar? Pakai barcode ini untuk',
  'quickItem.again': 'Kirim lagi',
  'quickItem.addedTpl': '{name} siap dijual. Lanjut yang berikutnya?',
  'quickItem.sameNameTpl': 'Nama ini sudah ada: {item}',
  'quickItem.errors.failed': 'Belum bisa ditambahkan. Coba lagi, ya.',
};
