export const texts = {
  'clock.fastTpl': 'Jam perangkat ini kecepatan {by}. Betulkan di pengaturan tanggal dan waktu.',
  'clock.slowTpl': 'Jam perangkat ini terlambat {by}. Betulkan di pengaturan tanggal dan waktu.',
  'clock.minutesTpl': '{n} menit',
  'clock.hoursTpl': '{n} jam',
  'clock.daysTpl': '{n} hari',
};
