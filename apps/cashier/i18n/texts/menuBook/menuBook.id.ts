/**
 * Indonesian messages for an empty, unreadable or unopened menu book.
 */
export const texts = {
  'menuBook.empty': 'Belum ada menu yang bisa ditampilkan. Tambah menu dulu.',
  'menuBook.unread': 'Menu belum bisa dibaca. Cek internet, lalu coba lagi.',
  'menuBook.failed': 'Belum bisa dibuka. Coba lagi.',
};
