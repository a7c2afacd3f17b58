export const texts = {
  'txTakeBack.action': 'Batalkan',
  'txTakeBack.topUp': 'Batalkan isi saldo',
  'txTakeBack.topUpAbout': 'Saldo member berkurang lagi, bersama bonusnya. Uangnya kembali ke member.',
  'txTakeBack.debt': 'Batalkan pembayaran utang',
  'txTakeBack.debtAbout': 'Utang member kembali seperti sebelum dibayar. Uangnya kembali ke member.',
  'txTakeBack.cta': 'Batalkan',
  'txTakeBack.reason.member': 'Salah member',
  'txTakeBack.reason.amount': 'Salah jumlah',
  'txTakeBack.reason.twice': 'Tercatat dua kali',
  'txTakeBack.reason.changedMind': 'Member berubah pikiran',
};
