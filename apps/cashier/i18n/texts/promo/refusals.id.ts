export const texts = {
  'error.code.promoChanged': 'Promonya berubah. Periksa totalnya, lalu bayar lagi.',
  'error.code.discountLimitExceeded': 'Diskonnya melebihi batas. Perlu persetujuan manajer.',
  'error.code.discountCodeWrong': 'Kodenya salah. Coba lagi.',
  'error.code.discountCodeExpired': 'Kode ini sudah kedaluwarsa. Minta kode baru.',
  'error.code.discountCodeUsed': 'Kode ini sudah dipakai. Minta kode baru.',
  'error.code.discountCodeNotFound': 'Kode ini tidak ditemukan. Minta kode baru.',
  'error.code.discountCodeLocked': 'Kode dikunci karena terlalu banyak salah. Minta kode baru nanti.',
  'error.code.ownerNotReachable': 'Pemilik belum bisa dikirimi pesan. Pakai PIN manajer saja.',
  'error.code.presetNameConflict': 'Nama ini sudah dipakai. Pilih nama lain.',
};
