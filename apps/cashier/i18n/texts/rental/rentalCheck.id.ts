/**
 * Indonesian wording for the long-play check, the correction reasons and the fine that got no
 * answer. Late and early describe when the entry was made, not when the guests came.
 */
export const texts = {
  'rental.long.notice': 'Sudah lama sekali. Masih ada orangnya?',
  'rental.long.check': 'Cek sekarang',
  'rental.do.correct.notThen': 'Jam itu tidak mungkin',
  'rental.do.correct.why': 'Kenapa?',
  'rental.do.correct.late': 'Terlambat dicatat',
  'rental.do.correct.early': 'Terlalu cepat dicatat',
  'rental.do.correct.agreed': 'Sesuai janji ke tamu',
  'rental.do.correct.wrong': 'Salah tekan',
  'rental.do.fine.again': 'Belum ada jawaban dari server. Kirim lagi, dendanya tidak akan dobel.',
} as const;
