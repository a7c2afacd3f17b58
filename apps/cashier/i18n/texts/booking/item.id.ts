/**
 * Indonesian labels for booking settings on an item. The dpMode entries with a suffix are the
 * choices for the deposit, and dpValue asks for the size that goes with them.
 */
export const texts = {
  'booking.item.durationMin': 'Lama pengerjaan',
  'booking.item.durationMin.desc': 'Untuk jadwal dan antrean',
  'booking.item.unknown': 'Isi menit',
  'booking.item.isBookable': 'Bisa dibooking',
  'booking.item.bufferMin': 'Jeda sesudahnya',
  'booking.item.bufferMin.desc': 'Membersihkan, sebelum pelanggan berikutnya',
  'booking.item.dpMode': 'DP layanan ini',
  'booking.item.dpMode.outlet': 'Ikut aturan',
  'booking.item.dpMode.none': 'Tidak',
  'booking.item.dpMode.percent': 'Persen',
  'booking.item.dpMode.fixed': 'Jumlah',
  'booking.item.dpValue': 'Besar DP',
};
