/**
 * Indonesian wording for recording finished play. The doneTpl text says that only the payment is
 * left.
 */
export const texts = {
  'rental.missed.row': 'Catat main yang sudah selesai',
  'rental.missed.refusedTpl': 'Main sejak {time} belum tercatat. Catat sekarang',
  'rental.missed.title': 'Main yang sudah selesai',
  'rental.missed.go': 'Catat',
  'rental.missed.doneTpl': '{code} tercatat {amount}. Tinggal dibayar.',
  'rental.missed.from': 'Mulai',
  'rental.missed.to': 'Selesai',
} as const;
