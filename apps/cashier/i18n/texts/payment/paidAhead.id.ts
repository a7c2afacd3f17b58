/**
 * Says in Indonesian where money paid ahead returns to, and types the English table. A bon is
 * reduced rather than paid out, and a voucher keeps its amount, so neither sentence speaks of
 * money handed over.
 */
export const texts = {
  'paidAhead.saldoTpl': '{amount} kembali ke saldo member',
  'paidAhead.pointsTpl': '{amount} kembali jadi poin',
  'paidAhead.bonTpl': '{amount} dipotong dari utang',
  'paidAhead.stampTpl': '{amount} kembali ke kartu stempel',
  'paidAhead.railTpl': '{amount} tetap di voucher',
  'paidAhead.aggregator_returnedTpl': '{amount} sudah kembali lewat QRIS',
  'paidAhead.byTpl': '{amount} kembali lewat {method}',
  'paidAhead.pinTpl': '{amount} kembali ke pelanggan. Manajer menyetujui dengan PIN.',
  'paidAhead.asItCame': 'Seperti dibayar',
  'paidAhead.inCash': 'Kembalikan tunai ke pelanggan',
  'paidAhead.noCash': 'Tidak ada uang tunai yang keluar',
  'paidAhead.changed': 'Bon berubah di kasir lain. Lihat lagi yang dikembalikan',
};
