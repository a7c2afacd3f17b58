export const texts = {
  'reports.item.booking': 'Janji temu',
  'reports.ask.booking': 'Siapa datang, siapa tidak?',
  'reports.booking.none': 'Tidak ada janji di hari-hari ini.',
  'reports.booking.came': 'Datang',
  'reports.booking.missed': 'Tidak datang',
  'reports.booking.missedShare': 'Bagian yang tidak datang',
  'reports.booking.cancelled': 'Dibatalkan',
  'reports.booking.expected': 'Belum datang',
  'reports.booking.visits': 'Janji',
  'reports.booking.filled': 'Jam terisi',
  'reports.booking.available': 'Jam kerja',
  'reports.booking.share': 'Terisi',
};
