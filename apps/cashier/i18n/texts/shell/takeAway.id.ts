export const texts = {
  'takeAway.titleTpl': 'Hapus {name}?',
  'takeAway.package.body':
    'Yang sudah booking tetap main dengan paket dan harga ini. Hanya yang baru tidak bisa lagi.',
  'takeAway.unit.titleTpl': '{code} berhenti disewakan?',
  'takeAway.unit.body':
    'Waktu main mereka tidak bisa lagi dijalankan di sini. Pindahkan dulu booking mereka ke unit lain.',
  'takeAway.points.title': 'Matikan poin?',
  'takeAway.points.counted': 'member punya poin',
  'takeAway.points.held': 'nilai poin mereka',
  'takeAway.points.body':
    'Poin mereka tetap tersimpan, tapi tidak bisa dipakai bayar sampai dinyalakan lagi.',
  'takeAway.hours.bookedTpl':
    'Masih ada booking di luar jam ini: {names}. Kabari mereka kalau harus pindah jam.',
  'takeAway.hours.manyTpl':
    'Masih ada booking di luar jam ini: {names}, dan {n} lainnya. Kabari mereka kalau harus pindah jam.',
};
