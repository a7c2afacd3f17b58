/**
 * Indonesian deposit texts, from which the English and Chinese tables take their type. The “as
 * const” makes the properties readonly and gives them literal types, so what those tables can
 * share is the keys and not the values. Placeholders such as {amount}, {h} and {p} must survive
 * any rewording.
 */
export const texts = {
  'reservasi.deposit.titleTpl': 'DP {name}: {amount}',
  'reservasi.deposit.about': 'Uang ini sudah masuk laci. Kembalikan ke tamu, atau hangus?',
  'reservasi.deposit.return': 'Kembalikan',
  'reservasi.deposit.keep': 'Hangus',
  'reservasi.deposit.pin': 'Putuskan soal DP',
  'reservasi.deposit.paidTpl': 'DP {amount}',
  'tx.bookingDepositBadge': 'DP booking',
  'reservasi.deposit.refundTpl': 'Kembalikan {amount}',
  'reservasi.deposit.restTpl': '{amount} hangus',
  'reservasi.deposit.forfeit': 'Hangus sesuai aturan',
  'reservasi.terms.always': 'Kalau batal, DP kembali penuh.',
  'reservasi.terms.forfeit': 'Batal paling lambat {h} jam sebelumnya: DP kembali penuh. Setelah itu hangus.',
  'reservasi.terms.part':
    'Batal paling lambat {h} jam sebelumnya: DP kembali penuh. Setelah itu kembali {p}%.',
  'reservasi.deposit.keepAll': 'Hangus semua',
  'reservasi.deposit.returnAll': 'Kembalikan semua',
} as const;
