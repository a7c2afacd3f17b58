/**
 * Indonesian texts for resetting a PIN. noPhone, phoneUnproven and waUnavailable all lead to the
 * account password, because waiting brings no code. rateLimited and onlineOnly ask for another
 * try, and onlineOnly also says that the PIN is unchanged.
 */
export const texts = {
  'pinReset.title': 'Buat PIN baru',
  'pinReset.save': 'Simpan PIN baru',
  'pinReset.usePassword': 'Pakai kata sandi akun',
  'pinReset.err.noPhone': 'Akun ini belum punya nomor WhatsApp. Pakai kata sandi akun, ya.',
  'pinReset.err.phoneUnproven': 'Nomor WhatsApp akun ini belum diverifikasi. Pakai kata sandi akun, ya.',
  'pinReset.err.waUnavailable': 'Kode lewat WhatsApp tidak bisa sekarang. Pakai kata sandi akun, ya.',
  'pinReset.err.rateLimited': 'Sudah terlalu sering minta kode. Tunggu sebentar, lalu coba lagi.',
  'pinReset.err.invalidCode': 'Kodenya salah atau sudah tidak berlaku.',
  'pinReset.err.onlineOnly': 'PIN belum berubah. Periksa internet, lalu coba lagi.',
  'changePin.forgot.noSession': 'Masuk lagi dulu dengan akun Anda, baru PIN bisa diganti.',
  'otp.reverse.alreadyUsed': 'Pesan ini sudah dipakai. Minta yang baru, ya.',
};
