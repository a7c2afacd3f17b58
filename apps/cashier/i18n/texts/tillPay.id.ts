/**
 * Indonesian messages about kitchen rounds; `typeof` on this constant gives the English and
 * Chinese tables the type they are declared with.
 */
export const texts = {
  'toast.itemsSentToKitchenTpl': '{count} item dikirim ke dapur · {order}',
  'toast.roundWaitsTpl': '{count} item disimpan, tetapi dapur belum menerimanya · {order}',
  'toast.billClosedElsewhere': 'Bon ini sudah dibayar di kasir lain. Yang baru jadi pesanan baru',
  'toast.refusedRoundParked': 'Kiriman tadi ditolak. Pesanannya disimpan dulu',
  'error.sendToKitchenFailed': 'Belum terkirim ke dapur. Coba lagi',
};
