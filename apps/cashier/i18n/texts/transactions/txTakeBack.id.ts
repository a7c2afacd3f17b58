export const texts = {
  'txTakeBack.wrongTable': 'Salah meja, buka lagi bonnya',
  'txTakeBack.wrongTableAbout':
    'Uangnya kembali ke yang membayar. Bon ini terbuka lagi di mejanya, dan dapur tidak memasak ulang.',
  'txTakeBack.wrongTableAction': 'Salah meja',
  'txTakeBack.wrongBill': 'Salah bon, buka lagi',
  'txTakeBack.wrongBillAbout':
    'Uangnya kembali ke yang membayar. Bon ini terbuka lagi, dan dapur tidak memasak ulang.',
  'txTakeBack.wrongBillAction': 'Salah bon',
  'txTakeBack.forgotten': 'Buka lagi bonnya',
  'txTakeBack.forgottenAbout':
    'Ada diskon, member, atau ongkir yang terlupa? Uangnya kembali, lalu ubah bonnya di “Pesanan” dan terima lagi pembayarannya. Dapur tidak memasak ulang.',
  'txTakeBack.forgottenAction': 'Buka lagi bonnya',
  'txTakeBack.backAlready': 'Uangnya sudah dikembalikan. Bon ini terbuka lagi.',
  'txTakeBack.staysTpl':
    '{amount} yang dibayar sebelumnya tetap di bon ini. Kalau itu juga uang mereka, buka bonnya, tekan “Ubah”, “Batalkan pembayaran”, lalu kembalikan.',
  'txTakeBack.discountStays':
    'Diskonnya juga tetap. Kalau itu diskon mereka, hapus di bonnya sebelum dibayar lagi.',
  'txTakeBack.openedAgain': 'Bonnya terbuka lagi',
  'txTakeBack.toSendTpl': 'Kembalikan {amount} lewat mesin EDC atau transfer',
  'txTakeBack.openAgain': 'Buka lagi bonnya',
  'txTakeBack.action': 'Batalkan',
  'txTakeBack.topUp': 'Batalkan isi saldo',
  'txTakeBack.topUpAbout': 'Saldo member berkurang lagi, bersama bonusnya. Uangnya kembali ke member.',
  'txTakeBack.debt': 'Batalkan pembayaran utang',
  'txTakeBack.debtAbout': 'Utang member kembali seperti sebelum dibayar. Uangnya kembali ke member.',
  'txTakeBack.overpaid': 'Kembalikan kelebihan bayar',
  'txTakeBack.overpaidAbout': 'Bonnya berubah di kasir lain, atau sudah dibayar di sana. Penjualannya tetap.',
  'txTakeBack.giveBack': 'Kembalikan',
  'txTakeBack.cta': 'Batalkan',
  'txTakeBack.reason.member': 'Salah member',
  'txTakeBack.reason.amount': 'Salah jumlah',
  'txTakeBack.reason.twice': 'Tercatat dua kali',
  'txTakeBack.reason.changedMind': 'Member berubah pikiran',
};
