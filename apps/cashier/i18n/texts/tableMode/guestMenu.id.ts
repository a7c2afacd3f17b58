/**
 * Indonesian texts for lending the screen to guests as a menu book or for ordering at one table;
 * the English and Chinese tables are typed from it. The Retail keys repeat the book texts with
 * “pelanggan” and “katalog”, while the table-ordering texts have no such twin. The way back to the
 * till, holding the name for two seconds, is spelled out in the text.
 */
export const texts = {
  'menuPop.title': 'Untuk tamu',
  'menuPop.book.title': 'Buku menu',
  'menuPop.book.sub': 'Tamu melihat-lihat menu di layar ini',
  'menuPop.meja.title': 'Tamu pesan sendiri',
  'menuPop.meja.sub': 'Serahkan perangkat ini ke satu meja',
  'menuPop.meja.table': 'Meja {code}',
  'guest.coach.book': 'Tunjukkan menu ke tamu di layar ini. Mereka bisa melihat-lihat tanpa masuk ke kasir.',
  'guest.coach.meja':
    'Biarkan tamu melihat menu atau pesan sendiri di layar ini. Mereka tidak bisa masuk ke kasir.',
  'guest.coach.ok': 'Mengerti',
  'guest.explain.book':
    'Layar ini berubah menjadi buku menu. Untuk kembali ke kasir, tahan nama usaha di kiri atas selama dua detik.',
  'guest.explain.dontShow': 'Jangan tampilkan lagi',
  'guest.explain.go': 'Buka buku menu',
  'phone.menuBook.button': 'Tunjukkan menu ke tamu',
  'menuPop.book.titleRetail': 'Katalog',
  'menuPop.book.subRetail': 'Pelanggan melihat-lihat di layar ini',
  'phone.menuBook.buttonRetail': 'Tunjukkan katalog ke pelanggan',
  'guest.coach.bookRetail':
    'Tunjukkan katalog ke pelanggan di layar ini. Mereka bisa melihat-lihat tanpa masuk ke kasir.',
};
