export const texts = {
  'categories.open': 'Atur kategori',
  'categories.title': 'Kategori',
  'categories.hint': 'Urutannya sama dengan di atas menu kasir.',
  'categories.upTpl': 'Naikkan {name}',
  'categories.name': 'Nama kategori',
  'categories.remove': 'Hapus',
  'categories.removedTpl': '{name} dihapus. Isinya pindah ke Lainnya.',
  'categories.removed': 'Dihapus, tapi masih ada isinya',
  'categories.restore': 'Kembalikan',
  'categories.restoreTpl': 'Kembalikan {name}',
  'categories.failed': 'Kategorinya belum berubah. Coba lagi, ya.',
};
