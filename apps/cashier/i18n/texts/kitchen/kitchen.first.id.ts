/**
 * Reference wording for printed kitchen tickets. Translations may reorder {from}, {to} and {time},
 * but must keep those names.
 */
export const texts = {
  'kitchen.orderNote': 'Catatan pesanan',
  'kitchen.allergy': 'ALERGI',
  'kitchen.cancelled': 'BATAL',
  'kitchen.moved': 'PINDAH',
  'kitchen.movedTpl': '{from} ke {to}',
  'kitchen.fetchTpl': 'ambil {time}',
  'kitchen.remaining': 'Tetap dibuat',
  'kitchen.otherLines': 'Lainnya',
  'print.job.kitchenTpl': 'Tiket dapur {number}',

  'kitchenPrint.again': 'CETAK ULANG: CEK DULU',
};
