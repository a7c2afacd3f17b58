/**
 * Indonesian wording for moving old tickets in, and the type source for the other languages;
 * `same` shows the existing ticket's {nota} and {name}.
 */
export const texts = {
  'pindahan.pill': 'Nota lama {legacy}',
  'pindahan.title': 'Pindahkan nota lama',
  'pindahan.hint': 'Yang ditulis di kertas sebelum memakai kasir ini',
  'pindahan.number': 'Nomor nota lama',
  'pindahan.name': 'Nama pelanggan',
  'pindahan.phone': 'Nomor HP',
  'pindahan.contents': 'Isinya apa?',
  'pindahan.rest': 'Sisa yang harus dibayar',
  'pindahan.save': 'Simpan & lanjut',
  'pindahan.same': 'Sudah ada: {nota} {name}',
};
