export const texts = {
  'qrTables.title': 'Kode QR meja',
  'qrTables.none': 'Dengan kode ini tamu memesan dari HP mereka sendiri.',
  'qrTables.noneAsk': 'Meja ini belum punya kode. Minta manajer membuatnya.',
  'qrTables.create': 'Buat kode',
  'qrTables.hint': 'Pindai untuk melihat menu dan memesan',
  'qrTables.onlyHere':
    'Server ini hanya bisa dibuka di perangkat ini, jadi HP tamu belum bisa memakainya. Coba dulu di sini.',
  'qrTables.look': 'Lihat seperti tamu',
  'qrTables.print': 'Cetak',
  'qrTables.printTpl': 'Kode QR meja {code}',
  'qrTables.replace': 'Ganti kode',
  'qrTables.replaceSure': 'Kode lama mati. Ganti?',
  'qrTables.off': 'Matikan',
  'qrTables.offSure': 'Ketuk lagi',
  'qrTables.failed': 'Kode belum berubah. Periksa koneksi, lalu coba lagi.',
};
