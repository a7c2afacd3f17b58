/**
 * Indonesian reminders to verify contact details. noWhatsApp puts the cause on the server, so that
 * users don't think their number is wrong.
 */
export const texts = {
  'account.ids.later.phone': 'Verifikasi dulu, supaya kode dan kabar bisa dikirim ke nomor ini.',
  'account.ids.later.email': 'Verifikasi dulu, supaya kode dan kabar bisa dikirim ke email ini.',
  'account.ids.noWhatsApp': 'Server ini tidak mengirim WhatsApp, jadi nomor HP belum bisa diverifikasi.',
  'account.ids.remind.phone': 'Verifikasi nomor HP Anda',
  'account.ids.remind.email': 'Verifikasi email Anda',
  'account.ids.remind.bodyTpl': 'Supaya Anda tetap bisa masuk lewat {value} kalau kata sandi terlupa.',
};
