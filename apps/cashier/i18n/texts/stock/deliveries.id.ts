/**
 * Indonesian wording for correcting received goods and returning them to the supplier, and the
 * source of the key type for English and Chinese. A correction also reworks stock, the bill and
 * the profit on what was sold, which the about text tells the user beforehand. Money is asked
 * about separately, since a return can lower the bill, bring cash into the drawer or bypass the
 * till. Numbered goods have no typed quantity, so their text leads to the serial numbers instead.
 */
export const texts = {
  'stock.place.deliveries': 'Barang masuk',
  'deliveries.hint':
    'Salah ketik harga atau jumlah? Pilih barangnya, lalu betulkan. Yang rusak atau salah kirim bisa dikembalikan ke pemasok.',
  'deliveries.none': 'Belum ada barang yang diterima.',
  'deliveries.owedTpl': 'Belum dibayar {amount}',
  'deliveries.returnedTpl': '{quantity} dikembalikan',
  'deliveries.about': 'Stok, tagihan, dan untung dari yang sudah terjual ikut dihitung ulang.',
  'deliveries.save': 'Simpan',
  'deliveries.savedTpl': '{name} sudah dibetulkan',
  'deliveries.return': 'Kembalikan ke pemasok',
  'deliveries.returnTpl': 'Kembalikan {quantity}',
  'deliveries.back': 'Dikembalikan',
  'deliveries.stays': 'Tetap di sini',
  'deliveries.choose': 'Uangnya bagaimana?',
  'deliveries.settles.bill': 'Potong tagihan',
  'deliveries.settles.drawer': 'Uang kembali ke laci',
  'deliveries.settles.nothing': 'Tidak lewat kasir',
  'deliveries.backTpl': '{quantity} {name} dikembalikan',
  'deliveries.overTpl': 'Utang ke pemasok ini tinggal {owed}. Sisanya {rest} bagaimana?',
  'deliveries.cash.askTpl': 'Dari laci tercatat {amount}. Yang benar-benar diambil berapa?',
  'deliveries.cash.ask': 'Uang dari laci untuk barang ini ikut salah catat?',
  'deliveries.cash.wrong': 'Ya, betulkan juga',
  'deliveries.cash.right': 'Tidak, uangnya benar',
  'deliveries.paidTpl':
    'Tagihannya sudah dibayar {paid}, lebih {more}. Salah catat atau uangnya kembali? Betulkan di Pengeluaran.',
  'deliveries.numbered':
    'Tiap barang punya nomor sendiri, jadi jumlahnya tidak diketik. Nomornya salah ketik? Perbaiki di Stok, Nomor seri.',
};
