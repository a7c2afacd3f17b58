/**
 * Indonesian texts for arranging categories, and the key source for the other two languages.
 * Removing a category doesn't remove its items; they go to “Lainnya”, a name that has to match the
 * one shown on the menu. {pct} is expected to include its percent sign.
 */
export const texts = {
  'categories.open': 'Atur kategori',
  'categories.title': 'Kategori',
  'categories.hint': 'Urutannya sama dengan di atas menu kasir.',
  'categories.upTpl': 'Naikkan {name}',
  'categories.name': 'Nama kategori',
  'categories.partOf': 'Bagian dari',
  'categories.partOfHint': 'Dibuat di bagian dapur yang sama, kecuali punya bagian sendiri.',
  'categories.partOfNone': 'Tidak ada',
  'categories.remove': 'Hapus',
  'categories.taxLostTpl':
    'Isinya kena pajak hiburan {pct}. Tanpa kategori ini, pajaknya tidak dihitung lagi. Kalau masih harus disetor, pindahkan dulu isinya ke kategori lain yang kena pajak ini.',
  'categories.removedTpl': '{name} dihapus. Isinya pindah ke Lainnya.',
  'categories.removed': 'Dihapus, tapi masih ada isinya',
  'categories.restore': 'Kembalikan',
  'categories.restoreTpl': 'Kembalikan {name}',
  'categories.failed': 'Kategorinya belum berubah. Coba lagi, ya.',
};
