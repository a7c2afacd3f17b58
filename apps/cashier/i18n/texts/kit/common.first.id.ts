/**
 * Indonesian wording for the language switch and shared buttons. Language names are written in
 * Indonesian, not each in its own language.
 */
export const texts = {
  'lang.id': 'Bahasa Indonesia',
  'lang.en': 'Bahasa Inggris',
  'lang.zh': 'Bahasa Mandarin',
  'lang.compact.label': 'Bahasa: {name}',
  'lang.compact.hint': 'Ketuk untuk ganti ke {name}',
  'common.save': 'Simpan',
  'common.cancel': 'Batal',
  'common.close': 'Tutup',
  'common.retry': 'Coba lagi',
  'common.back': 'Kembali',
  'common.done': 'Selesai',

  'load.loadingA11y': 'Sedang memuat',
};
