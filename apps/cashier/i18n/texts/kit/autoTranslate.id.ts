/**
 * Indonesian wording for automatic translation of names. The Indonesian name is the source, hence
 * the hint to enter it first, and the title promises to fill only names that are still empty.
 */
export const texts = {
  'autoTranslate.label': 'Terjemahkan otomatis',
  'autoTranslate.translating': 'Menerjemahkan…',
  'autoTranslate.title': 'Mengisi nama yang masih kosong',
  'autoTranslate.emptySourceHint': 'Isi nama Indonesianya dulu',
  'autoTranslate.alreadyFilledHint': 'Semua nama sudah terisi',
  'autoTranslate.failed': 'Belum bisa diterjemahkan. Coba lagi, ya.',
  'autoTranslate.quotaExceeded': 'Jatah terjemahan bulan ini sudah habis. Isi sendiri dulu, ya.',
  'autoTranslate.textTooLong': 'Teksnya terlalu panjang untuk diterjemahkan.',
  'autoTranslate.rateLimited': 'Terlalu cepat. Tunggu sebentar, lalu coba lagi.',
};
