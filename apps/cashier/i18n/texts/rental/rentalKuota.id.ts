/**
 * Indonesian wording for setting up prepaid hours. The days text needs a single form, since “hari”
 * does not change with the number: 1 hari, 30 hari. Stopping the sale leaves bought hours usable,
 * as the last text says.
 */
export const texts = {
  'rental.kuota.title': 'Jam prabayar',
  'rental.kuota.sub': 'Member membeli sekaligus, lalu main kapan saja.',
  'rental.kuota.add': 'Jam prabayar',
  'rental.kuota.new': 'Jam prabayar baru',
  'rental.kuota.name': 'Nama, misalnya 10 jam biliar',
  'rental.kuota.nameTaken': 'Nama ini sudah dipakai.',
  'rental.kuota.price': 'Harga',
  'rental.kuota.minutes': 'Isi',
  'rental.kuota.days': 'Berlaku {n} hari',
  'rental.kuota.forever': 'Tidak hangus',
  'rental.kuota.remove': 'Berhenti dijual',
  'rental.kuota.kept': 'Jam yang sudah dibeli member tetap bisa dipakai.',
} as const;
