export const texts = {
  'reservasi.deposit.titleTpl': 'DP {name}: {amount}',
  'reservasi.deposit.about': 'Uang ini sudah masuk laci. Kembalikan ke tamu, atau hangus?',
  'reservasi.deposit.return': 'Kembalikan',
  'reservasi.deposit.keep': 'Hangus',
  'reservasi.deposit.pin': 'Putuskan soal DP',
  'reservasi.deposit.paidTpl': 'DP {amount}',
  'tx.bookingDepositBadge': 'DP booking',
} as const;
