export const texts = {
  'account.ids.later.phone': 'Nomor ini belum bisa dipakai untuk masuk.',
  'account.ids.later.email': 'Link lupa kata sandi belum dikirim ke email ini.',
  'account.ids.remind.phone': 'Verifikasi nomor HP Anda',
  'account.ids.remind.email': 'Verifikasi email Anda',
  'account.ids.remind.bodyTpl': 'Supaya Anda tetap bisa masuk lewat {value} kalau kata sandi terlupa.',
};
