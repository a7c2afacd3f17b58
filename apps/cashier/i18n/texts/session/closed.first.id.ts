/**
 * Indonesian texts for a closed business, for people who were switched off or moved to another
 * outlet, and for an app without a server address. title works without a business name, titleTpl
 * needs one. unsentHint promises that records are sent after reopening, so it must match how the
 * queue behaves.
 */
export const texts = {
  'closedBusiness.title': 'Usaha ini sedang ditutup',
  'closedBusiness.titleTpl': '{name} sedang ditutup',
  'closedBusiness.body':
    'Kasir berhenti dulu sampai usaha ini dibuka lagi. Kalau ini keliru, hubungi pemiliknya.',
  'closedBusiness.unsentTpl': '{n} catatan belum terkirim',
  'closedBusiness.unsentHint':
    'Semuanya tetap aman di perangkat ini, dan terkirim sendiri begitu usaha dibuka lagi.',
  'closedBusiness.again': 'Cek lagi',
  'closedBusiness.signOut': 'Keluar',
  'closedBusiness.closed': 'Masih ditutup.',
  'closedBusiness.unknown': 'Belum bisa dicek. Periksa internet, lalu coba lagi.',
  'session.removed': 'Akun {name} sudah dinonaktifkan. Masuk dengan PIN orang lain.',
  'session.moved': '{name} sekarang bekerja di outlet lain. Masuk dengan PIN orang lain.',
  'pairing.apiUnset.body':
    'Aplikasi ini dibuat tanpa alamat server yang aman (https). Pasang versi yang sudah berisi alamatnya.',
};
