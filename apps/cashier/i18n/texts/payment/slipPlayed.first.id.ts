/**
 * Indonesian receipt lines for played and prepaid time. The const assertion makes the entries
 * readonly and keeps each text as a literal type.
 */
export const texts = {
  'slip.played.fromToTpl': '{from} - {to}, {n} menit',
  'slip.played.sinceTpl': 'mulai {from}, {n} menit',
  'slip.played.afterPackageTpl': 'lewat paket {n} menit',
  'slip.prepaid.minutesTpl': '{n} menit',
  'slip.prepaid.hoursTpl': '{n} jam',
  'slip.prepaid.untilTpl': 'sampai {day}',
  'slip.servedByTpl': 'Dilayani {names}',
  'slip.tipForTpl': 'Tip untuk {name}',
} as const;
