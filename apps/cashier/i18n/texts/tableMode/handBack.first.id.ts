/**
 * Indonesian texts for taking a device back from a table, and the type source for the other two
 * languages. Rounds and dishes are separate numbers: 2 and 5 give “2 pesanan, 5 menu dari tamu”.
 */
export const texts = {
  'meja.pin.titleTpl': 'Kembali dari Meja {code}',
  'meja.pin.summary': '{rounds} pesanan, {dishes} menu dari tamu',
  'meja.pin.unsent': '{dishes} menu belum sampai ke dapur',
  'meja.pin.summaryNone': 'Tamu belum memesan apa-apa',
  'meja.pin.keptTpl': '{dishes} menu tamu belum masuk ke bon. Tolong masukkan lagi: {list}',
  'meja.pin.keptGoneItem': 'menu yang sudah dihapus',
  'phone.meja.heldNotifs': '{n} pemberitahuan masuk selama tamu memesan',
  'phone.meja.heldView': 'Lihat',
  'phone.meja.heldDismiss': 'Tutup pemberitahuan',
};
