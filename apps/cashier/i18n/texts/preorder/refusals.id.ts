export const texts = {
  'preorder.newDate.err.ready_at_invalid': 'Tanggalnya belum benar. Pilih lagi.',
  'preorder.newDate.err.ready_at_too_far': 'Tanggalnya terlalu jauh. Pilih yang lebih dekat.',
  'preorder.newDate.err.bags_invalid': 'Jumlah kantongnya belum benar.',
  'preorder.newDate.err.bags_below_collected': 'Jumlah kantongnya kurang dari yang sudah diambil.',
  'preorder.settings.lead.invalid': 'Jumlah hari persiapannya belum benar.',
  'error.code.preorderTillsOutdated': 'Ada kasir yang aplikasinya belum diperbarui. Perbarui dulu, ya.',
  'error.code.preorderReadyTooMany': 'Yang siap lebih banyak dari yang dipesan.',
  'error.code.preorderSplitBillChanged': 'Harganya berubah. Periksa lagi, lalu bagi.',
  'error.code.preorderSplitQtyInvalid': 'Pesanan ini tidak bisa dibagi begitu.',
  'error.code.paymentPending': 'Kode QRIS-nya masih bisa dibayar. Tunggu sampai selesai.',
};
