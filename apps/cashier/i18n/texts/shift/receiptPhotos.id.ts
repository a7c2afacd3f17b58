export const texts = {
  'receiptPhoto.title': 'Foto nota',
  'receiptPhoto.why': 'Supaya nanti jelas untuk apa uangnya.',
  'receiptPhoto.take': 'Foto nota',
  'receiptPhoto.view': 'Lihat foto nota',
  'receiptPhoto.fromGallery': 'Dari galeri',
  'receiptPhoto.retake': 'Foto ulang',
  'receiptPhoto.remove': 'Hapus foto',
  'receiptPhoto.badge': 'Ada foto nota',
  'receiptPhoto.badgeQueued': 'Foto nota belum terkirim',
  'receiptPhoto.badgeFailed': 'Foto nota gagal terkirim',
  'receiptPhoto.pickFailed': 'Fotonya belum bisa dipakai. Coba lagi.',
  'receiptPhoto.loadFailed': 'Foto belum bisa dibuka. Coba lagi sebentar.',
};
