/**
 * Indonesian wording for a rental's lines: time left or over, when it stopped, the minimum charged
 * and what is taken off.
 */
export const texts = {
  'rental.line.leftTpl': 'sisa {time}',
  'rental.line.overTpl': 'lewat {time}',
  'rental.line.time': 'Waktu',
  'rental.line.discountTpl': 'Diskon waktu main {code}',
  'rental.line.risesTpl': 'biaya naik {time}',
  'rental.line.stoppedTpl': 'selesai {time}',
  'rental.line.playOn': 'Lanjut main',
  'rental.line.yesterdayTpl': 'kemarin {time}',
  'rental.line.minimumTpl': '{time}, minimal {minimum}',
  'rental.line.offTpl': 'diskon {amount}',
} as const;
