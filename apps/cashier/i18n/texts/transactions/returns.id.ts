export const texts = {
  'tx.returns.noticeTpl': '{n} pembayaran sudah dikembalikan lewat QRIS, belum dicatat',
  'tx.returns.unrecorded': 'Refund belum dicatat',
  'tx.returns.twiceTpl': '{n} DP pre-order kembali dua kali',
};
