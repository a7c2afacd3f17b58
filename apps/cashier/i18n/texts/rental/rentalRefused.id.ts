export const texts = {
  'rental.refused.aUnit': 'Satu unit',
  'rental.refused.changedTpl': '{code} sudah diubah di kasir lain. Perubahan dari sini tidak berlaku.',
  'rental.refused.undoTpl': '{code} tetap berjalan: sudah terlalu lama untuk diurungkan.',
  'rental.refused.shorterTpl': 'Waktu {code} tidak jadi dikurangi: jam itu sudah lewat.',
  'rental.refused.unpaidTpl': '{code} belum ditutup: masih ada pemain yang belum bayar.',
  'rental.refused.playersTpl': '{code}: {n} pemain belum tercatat. Tambahkan lagi.',
} as const;
