/**
 * Indonesian warnings about stock differences that unsent sales or missed scans may explain. The
 * device phrases are worded to open a sentence in place of {who}. Nouns keep one form after {n},
 * so no plural choice is needed.
 */
export const texts = {
  'unsynced.this': 'Perangkat ini',
  'unsynced.ofTpl': 'Perangkat {name}',
  'unsynced.other': 'Satu perangkat',
  'unsynced.pendingTpl':
    '{who} masih menyimpan {n} penjualan yang belum terkirim. Selisihnya bisa berkurang nanti.',
  'unsynced.silentTpl': '{who} terputus sejak {time}. Penjualannya mungkin belum masuk.',
  'unsynced.savedTpl': 'Ada {n} perangkat yang penjualannya belum masuk.',
  'count.scannedShortTpl':
    '{names} hanya discan, dan kurang dari catatan. Mungkin ada yang terlewat: ketuk untuk menghitung lagi.',
};
