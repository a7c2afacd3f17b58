export const texts = {
  'rental.grid.list': 'Daftar',
  'rental.grid.week': 'Minggu',
  'rental.grid.title': 'Tarif seminggu',
  'rental.grid.sub': 'Pilih tarif, lalu sapukan pada harinya.',
  'rental.grid.paintHint': 'Sapukan jari pada jam yang memakai tarif ini.',
  'rental.grid.holiday': 'Libur',
  'rental.grid.gapCell': 'Tanpa harga',
  'rental.grid.followsWeekday': 'Ikut harinya',
  'rental.gap.title': 'Jam buka tanpa harga',
  'rental.gap.sub': 'Lanjutkan tarif sebelumnya, atau tandai tutup.',
  'rental.gap.fillWith': 'Pakai {tarif}',
  'rental.paint.undo': 'Urungkan',
} as const;
