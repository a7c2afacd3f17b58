/**
 * Indonesian wording for two pause reasons and for resuming the ticked units.
 */
export const texts = {
  'rental.do.pause.reason.keluar': 'Keluar sebentar',
  'rental.do.pause.reason.sholat': 'Sholat',
  'rental.resume.title': 'Lanjut main',
  'rental.resume.sub': 'Waktu jalan lagi untuk unit yang dicentang.',
  'rental.resume.toastTpl': '{n} unit lanjut main',
} as const;
