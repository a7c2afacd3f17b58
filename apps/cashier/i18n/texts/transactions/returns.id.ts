export const texts = {
  'tx.returns.noticeTpl': '{n} pembayaran sudah dikembalikan lewat QRIS, belum dicatat',
  'tx.returns.unrecorded': 'Refund belum dicatat',
};
