/**
 * Reference wording for ticket labels and the printer fallback notice. 'kitchen.remaining' reads
 * differently in kitchen/kitchen.first.id.ts, so check both before rewording.
 */
export const texts = {
  'kitchen.orderNote': 'Catatan pesanan',
  'kitchen.allergy': 'ALERGI',
  'kitchen.cancelled': 'BATAL',
  'kitchen.remaining': 'Sisa',
  'kitchen.otherLines': 'Lainnya',
  'print.job.kitchenTpl': 'Tiket dapur {number}',
  'printerSettings.station.toast.fallback':
    'Belum ada printer untuk {name}. Tiketnya dicetak di printer kasir.',
};
