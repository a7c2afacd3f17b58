/**
 * Indonesian clock warnings, where one unit word fits both 1 menit and 5 menit.
 */
export const texts = {
  'clock.fastTpl': 'Jam perangkat ini terlalu cepat {by}. Betulkan di pengaturan tanggal dan waktu.',
  'clock.slowTpl': 'Jam perangkat ini terlalu lambat {by}. Betulkan di pengaturan tanggal dan waktu.',
  'clock.minutesTpl': '{n} menit',
  'clock.hoursTpl': '{n} jam',
  'clock.daysTpl': '{n} hari',
};
