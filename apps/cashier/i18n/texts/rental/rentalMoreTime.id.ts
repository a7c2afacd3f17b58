/**
 * Indonesian wording for adding or cutting time and for stopping now and paying later. The toast
 * says that the bill is still open, since stopping does not settle it.
 */
export const texts = {
  'rental.more.undoStopped': 'Sudah berhenti main, tidak ada yang diurungkan',
  'rental.more.againTpl': 'Tambah {name}',
  'rental.more.notSoldTpl': 'Tidak dijual untuk jam {time}',
  'rental.more.addTpl': 'Tambah sampai {time}',
  'rental.more.cutTpl': 'Selesai {time}',
  'rental.more.takeBackTpl': 'Batalkan tambahan {time}',
  'rental.more.other': 'Menit lain',
  'rental.later.stop': 'Stop, bayar nanti',
  'rental.later.unitTpl': '{code}: Stop, bayar nanti',
  'rental.later.toastTpl': '{code} berhenti {time}, bonnya masih terbuka',
} as const;
