/**
 * Indonesian wording for shared buttons and language names, which are given in Indonesian
 * throughout.
 */
export const texts = {
  'lang.id': 'Bahasa Indonesia',
  'lang.en': 'Bahasa Inggris',
  'lang.zh': 'Bahasa Mandarin',
  'common.save': 'Simpan',
  'common.cancel': 'Batal',
  'common.close': 'Tutup',
  'common.retry': 'Coba lagi',
  'common.back': 'Kembali',
  'common.delete': 'Hapus',
  'common.done': 'Selesai',
};
