export const texts = {
  'slip.played.fromToTpl': '{from} - {to}, {n} menit',
  'slip.played.sinceTpl': 'mulai {from}, {n} menit',
  'slip.played.afterPackageTpl': 'lewat paket {n} menit',
  'slip.servedByTpl': 'Dilayani {names}',
} as const;
