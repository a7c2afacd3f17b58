/**
 * Holds the Indonesian texts for locking and removing tills, and the type for the English and
 * Chinese ones. Removing a device is worded as a lock and not as a wipe: unsent sales stay on it
 * and go out once it is used again. A known number of unsent sales has its own text, and so has
 * the case where the number isn't known, which must not read like zero. Nouns don't change with
 * {n}, so one form is enough.
 */
export const texts = {
  'tills.panel': 'Perangkat kasir',
  'settings.sub.tills': 'Kunci otomatis, dan perangkat yang hilang',
  'tills.autoLock': 'Kunci otomatis di perangkat ini',
  'tills.autoLockOn': 'Kasir meminta PIN lagi setelah 30 menit tidak disentuh.',
  'tills.autoLockOff': 'Kasir tetap terbuka, siapa pun yang memegangnya.',
  'tills.title': 'Perangkat yang terhubung',
  'tills.desc': 'Tablet hilang atau dijual? Lepas dari sini, dan tidak ada yang bisa berjualan dengannya.',
  'tills.tablet': 'Tablet',
  'tills.phone': 'HP',
  'tills.browser': 'Browser',
  'tills.here': 'Perangkat ini',
  'tills.seenTpl': 'Terakhir dipakai {when}',
  'tills.remove': 'Lepas',
  'tills.removeTitle': 'Lepas perangkat ini?',
  'tills.removeNow': 'Kasirnya langsung terkunci, atau begitu tersambung ke internet.',
  'tills.removeSales':
    'Penjualan yang belum terkirim tetap tersimpan di sana, dan terkirim kalau perangkatnya dipakai lagi.',
  'tills.removeBack': 'Untuk memakainya lagi, masuk di sana dengan email atau nomor HP dan kata sandi.',
  'tills.versionTpl': 'versi {version}',
  'tills.unsentTpl': '{n} belum terkirim',
  'tills.removeUnsentTpl':
    '{n} penjualan baru ada di perangkat ini. Sambungkan dulu ke internet supaya terkirim.',
  'tills.outdated': 'Perbarui kasir ini dulu',
  'tills.outdatedDesc':
    'Program di sana belum mengenal fitur ini. Perbarui, atau lepas kalau tidak dipakai lagi.',
  'tills.removeUnknown': 'Belum diketahui apakah masih ada penjualan yang belum terkirim di perangkat ini.',
  'tills.removeAgree': 'Tetap lepas, saya mengerti',
};
