/**
 * Indonesian wording for the time-up alarm and its notifications, and the table whose type the
 * English and Chinese ones are checked against. The const assertion keeps the keys and strings as
 * literal types and makes them readonly, so renaming a key here shows up in the other languages at
 * compile time.
 */
export const texts = {
  'rental.alarm.title': 'Waktu habis',
  'rental.alarm.missed': 'Waktu habis saat layar terkunci',
  'rental.alarm.bannerTpl': 'Waktu habis: {codes}',
  'rental.alarm.restTpl': 'dan {n} unit lagi',
  'rental.alarm.overTpl': 'lewat {n} menit',
  'rental.alarm.plusTpl': '+{n} menit s.d. {time}',
  'rental.alarm.ask': 'Tanya tamu',
  'rental.alarm.playOn': 'Main terus',
  'rental.alarm.ticket': 'Tiket lagi',
  'rental.alarm.announceTpl': '{unit}, waktunya habis.',
  'rental.alarm.channel': 'Waktu main habis',
  'rental.alarm.upTpl': '{unit}: waktu habis',
  'rental.alarm.upSub': 'Tanyakan apakah tamu mau lanjut.',
  'rental.alarm.soonTpl': '{unit} hampir habis',
  'rental.alarm.soonSub': 'Tamu masih bisa menambah waktu.',
  'rental.alarm.refused':
    'Perangkat ini diam saat aplikasi ditutup. Izinkan notifikasi di pengaturan Android.',
} as const;
