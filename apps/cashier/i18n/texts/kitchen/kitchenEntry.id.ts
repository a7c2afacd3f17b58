/**
 * Reference wording for turning a till tablet into a kitchen display. The dialog texts come first,
 * then facts about the result, then one text per refusal reason. Open shifts, rejected records,
 * unfinished orders and unsettled bookings ask the user to finish something; the server and
 * connection failures ask for another try. Only the first two facts use {outlet}. Adding a refusal
 * here means adding the same key to the English and Chinese tables, as their type is built from
 * this one.
 */
export const texts = {
  'kitchenEntry.chip': 'Jadikan layar dapur',
  'kitchenEntry.row': 'Tablet ini',
  'kitchenEntry.rowDesc': 'Pindah dari kasir ke dapur, tanpa kode',
  'kitchenEntry.title': 'Jadikan tablet ini layar dapur?',
  'kitchenEntry.confirm': 'Jadikan layar dapur',
  'kitchenEntry.closeShift': 'Tutup shift',
  'kitchenEntry.pinHint': 'PIN manajer atau pemilik',
  'kitchenEntry.fact.board': 'Tablet ini menampilkan pesanan {outlet} dan tidak bisa menjual lagi.',
  'kitchenEntry.fact.kds': 'Kasir di {outlet} melihat pesanan mana yang sudah siap.',
  'kitchenEntry.fact.joined': 'Shift tetap berjalan di kasir lain.',
  'kitchenEntry.fact.exit': 'Untuk kembali: buka menu layar dapur, pilih Keluar, lalu masuk lagi.',
  'kitchenEntry.refusal.shift_open':
    'Shift di tablet ini masih terbuka. Tutup dulu, supaya uang di laci tercatat.',
  'kitchenEntry.refusal.shift_unknown':
    'Server tidak menjawab, jadi belum jelas apakah shift masih terbuka. Coba lagi.',
  'kitchenEntry.refusal.quarantine_pending':
    'Ada catatan yang ditolak server. Selesaikan dulu di Antrean kirim.',
  'kitchenEntry.refusal.unfinished_carts':
    'Masih ada pesanan yang belum selesai di tablet ini. Kirim atau hapus dulu.',
  'kitchenEntry.refusal.booking_pending': 'Ada reservasi yang belum pasti tersimpan. Selesaikan dulu.',
  'kitchenEntry.refusal.kds_enable_failed': 'Layar dapur belum bisa dinyalakan untuk outlet ini. Coba lagi.',
  'kitchenEntry.refusal.mint_failed': 'Tablet ini belum bisa disambungkan ke dapur. Coba lagi.',
  'kitchenEntry.refusal.signout_failed':
    'Tablet ini belum bisa keluar dari kasir, jadi tetap menjadi kasir. Coba lagi.',
};
