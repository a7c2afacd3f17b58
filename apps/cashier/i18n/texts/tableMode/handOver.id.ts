/**
 * Indonesian texts for handing the device to a table, from choosing the table and bill to
 * returning to the till with a PIN. Guests’ orders are described as going to both kitchen and
 * bill; the no-kitchen warning covers the case where only the bill gets them. Without internet the
 * PIN cannot yet be checked, so that text asks staff to hand over again once connected. The
 * English and Chinese tables use this object’s type.
 */
export const texts = {
  'meja.pick.title': 'Serahkan ke meja mana?',
  'meja.pick.whichBill': 'Meja ini punya beberapa bon. Tamu di bon mana yang memesan di sini?',
  'meja.pick.anyway': 'Tetap pilih meja ini',
  'meja.pick.handOver': 'Serahkan ke tamu',
  'meja.handOver.title': 'Serahkan ke Meja {code}',
  'meja.handOver.bill': 'Bon sampai sekarang {amount}',
  'meja.handOver.other': 'Meja lain',
  'meja.handOver.unsent': '{n} menu belum dikirim ke dapur',
  'meja.handOver.sendNow': 'Kirim sekarang',
  'meja.handOver.noKitchen':
    'Pesanan tamu masuk ke bon, tetapi tidak muncul di dapur: belum ada printer atau layar dapur.',
  'guest.explain.line1': 'Tamu memilih sendiri dan menekan Pesan.',
  'guest.explain.line2': 'Pesanan langsung masuk ke dapur dan ke bon Meja {code}.',
  'guest.explain.line3': 'Untuk mengambil kembali, tahan nama usaha di kiri atas, lalu masukkan PIN.',
  'meja.round.noteLabel': 'Catatan tamu',
  'meja.start.failed': 'Buku menu tamu berhenti. Serahkan lagi kalau tamu masih mau pesan.',
  'meja.start.noPinOffline':
    'Tanpa internet, perangkat ini belum bisa mengecek PIN. Serahkan lagi setelah tersambung.',
  'meja.shell.frozen': 'Buku menu tidak merespons',
  'meja.shell.reload': 'Muat ulang',
  'meja.shell.exit': 'Kembali ke kasir dengan PIN',
  'meja.pin.keptInCartTpl': '{dishes} menu dari tamu belum dikirim ke dapur. Cek, lalu kirim.',
};
