export const texts = {
  'preorderSplit.title': 'Ambil sebagian dulu',
  'preorderSplit.howMany': 'Diambil sekarang, dari {all}',
  'preorderSplit.bill': 'Harga {n} barang ini',
  'preorderSplit.paid': 'Dibayar dari DP',
  'preorderSplit.due': 'Kurang bayar',
  'preorderSplit.stays': 'DP untuk sisanya',
  'preorderSplit.go': 'Buat nota untuk {n} barang',
  'preorderSplit.terms': 'DP-nya melunasi barang ini. Kalau batal atau tidak diambil, uangnya kembali semua.',
  'preorderSplit.again': 'Belum ada jawaban. Coba lagi tanpa mengubah jumlahnya.',
};
