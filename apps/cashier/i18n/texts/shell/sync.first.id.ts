/**
 * Indonesian texts for sending, for a device that can't save, for a second open tab and for
 * differences found after sending. drainStillFailing promises another try by itself, whereas
 * quarantined records were refused and have to be opened to see why. The Held texts say that what
 * still waits belongs to another business, so this one has nothing left to send. reloadBlocked
 * lasts until everything is sent, reloadUnconfirmed just until it is saved. lostBillTpl says the
 * money is in the sales but the items aren't, so sales and goods sold will differ by that bill.
 */
export const texts = {
  'sync.drainAckedTpl': '{n} catatan terkirim',
  'sync.drainQuarantinedTpl': '{n} catatan ditolak. Buka untuk melihat sebabnya.',
  'sync.drainStillFailing': 'Belum terkirim. Nanti dicoba lagi sendiri, tidak ada yang hilang.',
  'sync.drainStillFailingServer':
    'Internet ada, tapi server belum menjawab. Nanti dicoba lagi sendiri, tidak ada yang hilang.',
  'sync.drainNothing': 'Tidak ada yang perlu dikirim',
  'sync.drainFailed': 'Belum bisa mengirim. Coba lagi sebentar lagi.',

  'saveGuard.title': 'Perangkat ini tidak bisa menyimpan',
  'saveGuard.onlyHereBody':
    'Yang belum terkirim hanya ada di halaman ini. Jangan tutup atau muat ulang sampai semuanya terkirim.',
  'saveGuard.retry': 'Coba simpan lagi',
  'saveGuard.retryFailed': 'Masih belum bisa. Kosongkan ruang penyimpanan, lalu coba lagi.',
  'saveGuard.unsentTpl': '{n} transaksi belum terkirim',
  'saveGuard.connectedTitle': 'Semuanya sudah terkirim',
  'saveGuard.connectedBody': 'Penjualan baru belum bisa disimpan sampai ini beres.',
  'saveGuard.offlineTitle': 'Tidak ada internet',
  'saveGuard.offlineBody': 'Penjualan baru belum bisa disimpan atau dikirim. Sambungkan internet dulu.',
  'saveGuard.connectTitle': 'Sambungkan internet',
  'saveGuard.connectBody': 'Begitu tersambung, semuanya terkirim sendiri. Sekarang hanya ada di halaman ini.',
  'saveGuard.offlineHeldTitle': 'Tidak ada internet',
  'saveGuard.offlineHeldBody': 'Yang masih menunggu di sini milik usaha lain.',
  'saveGuard.sendingTitle': 'Sedang dikirim',
  'saveGuard.sendingBody': 'Tunggu sebentar, dan biarkan halaman ini terbuka.',
  'saveGuard.heldTitle': 'Usaha ini sudah terkirim semua',
  'saveGuard.heldBody': 'Yang masih menunggu di sini milik usaha lain.',
  'saveGuard.unconfirmedTitle': 'Perubahan terakhir belum tersimpan',
  'saveGuard.unconfirmedBody': 'Sekarang hanya ada di halaman ini.',
  'saveGuard.reloadSafe': 'Halaman ini aman dimuat ulang.',
  'saveGuard.reloadBlocked': 'Jangan tutup atau muat ulang halaman ini sampai semuanya terkirim.',
  'saveGuard.reloadUnconfirmed': 'Jangan tutup atau muat ulang halaman ini sampai tersimpan.',
  'saveGuard.reload': 'Muat ulang',

  'otherTab.title': 'Meradin terbuka di tab lain',
  'otherTab.body':
    'Hanya satu tab yang bisa dipakai, supaya tidak ada penjualan yang hilang. Pakai di sini, dan tab yang lain berhenti.',
  'otherTab.useHere': 'Pakai di tab ini',
  'toast.paidTwiceTpl': 'Dibayar dua kali: {what}. Kembalikan {amount} kepada pelanggan',
  'toast.lostCountTpl':
    'Hitungan laci {amount} tidak dipakai: shift-nya hilang saat data dipulihkan. Hitung laci di shift yang berjalan.',
  'toast.lostBillTpl':
    'Bon {number} hilang saat data dipulihkan. Uangnya {amount} sudah masuk penjualan, isinya tidak.',
  'voucher.spentTpl': 'Voucher {code} ternyata tidak berlaku. Pesanan {number} kurang {amount}.',
  'toast.stillDueTpl': 'Bon {number} berubah sebelum pembayarannya terkirim. Masih kurang {amount}',
  'toast.goodsDueTpl': 'Nota {number} berubah di kasir lain. Masih kurang {amount}',
  'toast.overpaidTpl': 'Transaksi {number} dibayar lebih. Kembalikan {amount}',
  'toast.sameNumberTpl':
    '{name} memakai nomor {known}, jadi catatannya masuk ke {known}. Kalau mereka dua orang, beri nomor lain lalu betulkan.',
  'toast.voidedTwiceTpl':
    'Transaksi {number} sudah dibatalkan di kasir lain juga. Kalau {amount} telanjur diberikan dua kali, catat yang kedua sebagai kas keluar',
  'toast.billsKeptTpl': 'Bon {numbers} tidak jadi dibatalkan: tamunya masih memesan atau membayar',
};
