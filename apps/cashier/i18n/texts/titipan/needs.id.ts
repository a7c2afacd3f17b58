/**
 * Indonesian notices for drop-offs that need attention, and the source of the key type for the
 * other languages. returnedTwice is separate from backTwice because the second return came through
 * QRIS after the shop had already paid, not from a second handover. If 20,000 went back both ways,
 * the customer is asked for one 20,000, as the body says.
 */
export const texts = {
  'titipanNeeds.duplicate': 'Nomor nota kembar',
  'titipanNeeds.duplicateOf': '{nota} juga ada di {name}. Cetak ulang supaya nomornya beda.',
  'titipanNeeds.duplicateAlone': '{nota} sudah pernah dipakai. Cetak ulang supaya nomornya beda.',
  'titipanNeeds.reprint': 'Cetak ulang',
  'titipanNeeds.leave': 'Biarkan',
  'titipanNeeds.twice': 'Dibayar dua kali: {amount}',
  'titipanNeeds.twiceBody': 'Barangnya sudah diserahkan dan dibayar di tempat lain. Kembalikan uang ini.',
  'titipanNeeds.backTwice': 'Uang kembali dua kali: {amount}',
  'titipanNeeds.backTwiceBody':
    'Barang dan uang ini sudah diserahkan di tempat lain. Minta kembali dari pelanggan.',
  'titipanNeeds.handedBack': 'Catat refund',
  'titipanNeeds.write': 'Hubungi pelanggan',
  'titipanNeeds.refused': 'Belum tercatat di server',
  'titipanNeeds.resend': 'Kirim lagi',
  'titipanNeeds.detail': 'Lihat antrean',
  'titipanNeeds.taken': '{amount} sudah diterima: kirim lagi, atau kembalikan ke pelanggan.',
  'titipanNeeds.takenTooLate': '{amount} sudah diterima: kembalikan ke pelanggan.',
  'titipanNeeds.returnedTwice': '{amount} kembali dua kali, {day}',
  'titipanNeeds.returnedTwiceBody':
    'Toko sudah mengembalikannya, lalu QRIS mengembalikannya sekali lagi. Minta salah satunya dari pelanggan.',
};
