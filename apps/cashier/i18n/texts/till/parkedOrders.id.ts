export const texts = {
  'parkedOrders.title': 'Pesanan disimpan',
  'parkedOrders.countTpl': '{n} pesanan menunggu dilanjutkan',
  'parkedOrders.tableTpl': 'Meja {code}',
  'parkedOrders.guestsTpl': '{n} tamu',
  'parkedOrders.resume': 'Lanjutkan',
  'parkedOrders.discardTpl': 'Hapus pesanan {time}',
  'parkedOrders.empty': 'Tidak ada pesanan yang disimpan',
  'parkedOrders.emptyHint': 'Pesanan yang belum dikirim tersimpan di sini saat Anda pindah ke tamu lain.',
  'parkedOrders.toTill': 'Ke kasir',
};
