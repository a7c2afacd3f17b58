export const texts = {
  'rental.line.leftTpl': 'sisa {time}',
  'rental.line.overTpl': 'lewat {time}',
  'rental.line.time': 'Waktu',
  'rental.line.discountTpl': 'Diskon waktu main {code}',
} as const;
