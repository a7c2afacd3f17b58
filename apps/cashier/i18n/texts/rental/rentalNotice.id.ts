/**
 * Indonesian wording for the notices around the rental board. “unit” serves for one and for many,
 * so no number forms are needed. The total of 3 setup steps is part of the sentence; only {n} is
 * filled in.
 */
export const texts = {
  'rental.notice.stripTpl': 'Papan ini belum diperbarui sejak {time}.',
  'rental.notice.web': 'Di browser, alarm hanya berbunyi selama halaman ini terbuka.',
  'rental.notice.ok': 'Mengerti',
  'rental.notice.readyTpl': '{n} unit {kind} siap disewakan.',
  'rental.notice.later.pajak': 'Pajak hiburan belum diatur.',
  'rental.notice.later.alarm': 'Alarm belum dites di perangkat ini.',
  'rental.notice.see': 'Pengaturan',
  'rental.notice.unfinishedTpl': 'Sewa per jam belum selesai diatur, langkah {n} dari 3.',
  'rental.notice.goOn': 'Lanjutkan',
  'rental.notice.pausedTpl': '{n} unit dijeda sejak {time}',
} as const;
