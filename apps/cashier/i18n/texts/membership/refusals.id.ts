/**
 * Explains in Indonesian why a change to a membership was refused, and serves as the key type for
 * the English and Chinese tables. A new code added here therefore needs a sentence in both of them
 * as well.
 */
export const texts = {
  'error.code.itemInvalid': 'Ada isian yang belum benar.',
  'error.code.freezeNotAllowed': 'Member ini tidak bisa cuti.',
  'error.code.freezeLength': 'Lama cutinya tidak sesuai aturan member ini.',
  'error.code.freezeOutside': 'Cutinya harus di dalam masa member.',
  'error.code.freezeOverlaps': 'Di hari itu sudah ada cuti.',
  'error.code.membershipCancelled': 'Member ini sudah dibatalkan.',
  'error.code.membershipDates': 'Tanggal akhirnya sebelum tanggal mulai.',
  'error.code.membershipOwned': 'Member ini sudah punya pemilik.',
  'error.code.membershipSold': 'Member ini dijual di sini. Kembalikan lewat Transaksi.',
  'error.code.notAMembership': 'Ini bukan paket member.',
  'error.code.memberNoTaken': 'Nomor member itu sudah dipakai orang lain.',
};
