export const texts = {
  'retail.pinGate.errPickManager': 'Pilih dulu manajernya.',
  'retail.pinGate.errPinLength': 'Masukkan 4 angka PIN.',
  'retail.pinGate.errPinRejected': 'PIN salah, atau bukan manajer di toko ini.',
  'retail.pinGate.errRequiresOnline': 'Ini butuh koneksi internet. Coba lagi saat online.',
  'retail.pinGate.errOfflineExpired': 'Manajer harus masuk online dulu di perangkat ini.',
  'retail.pinGate.errOfflineUnavailable':
    'Tidak bisa terhubung, dan PIN manajer ini belum dikenal di perangkat ini.',
  'retail.pinGate.errLocked': 'Terlalu banyak salah PIN. Coba lagi dalam 5 menit.',
  'retail.pinGate.errGeneric': 'Belum bisa disetujui. Coba lagi, ya.',
};
