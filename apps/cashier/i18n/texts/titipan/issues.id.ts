/**
 * Indonesian wording for reporting problems with goods, whose keys type the English and Chinese
 * tables. The kind suffixes (rusak, luntur, hilang, susut, lainnya) are identifiers shared with
 * those tables, so they stay the same when the visible label is reworded.
 */
export const texts = {
  'titipanIssue.title': 'Laporkan masalah',
  'titipanIssue.kind.rusak': 'Rusak',
  'titipanIssue.kind.luntur': 'Luntur',
  'titipanIssue.kind.hilang': 'Hilang',
  'titipanIssue.kind.susut': 'Susut',
  'titipanIssue.kind.lainnya': 'Lainnya',
  'titipanIssue.refundHint':
    'Sudah dibayar. Uang kembali lewat Transaksi, tombol Refund. Dikerjakan lagi? Buat titipan baru.',
  'titipanIssue.what': 'Apa yang terjadi?',
  'titipanIssue.pickKind': 'Pilih masalahnya',
  'titipanIssue.note': 'Ceritakan singkat',
  'titipanIssue.cut': 'Potongan harga',
  'titipanIssue.saved': 'Masalah {nota} dicatat',
  'titipanIssue.savedCut': 'Masalah {nota} dicatat. Totalnya sekarang {amount}.',
  'titipanIssue.takeBack': 'Hapus potongan',
  'titipanIssue.takenBack': 'Potongan {nota} dihapus. Totalnya sekarang {amount}.',
};
