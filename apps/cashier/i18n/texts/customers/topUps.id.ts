/**
 * Indonesian wording for top-ups still on their way, separating "may be recorded" from "nothing
 * was recorded".
 */
export const texts = {
  'saldo.onItsWayTpl':
    'Uang {amount} mungkin sudah tercatat. Jangan diminta lagi: kasir mengirimnya sendiri sampai pasti',
  'saldo.stillSentTpl': 'Isi saldo {amount} masih dikirim. Uangnya jangan diminta lagi',
  'saldo.codeCameTpl': 'Saldo sudah terisi {amount} dari kode QRIS tadi',
  'saldo.topUpNeedsConnection': 'Isi saldo butuh koneksi. Belum ada yang tercatat',
};
