/**
 * Indonesian wording for a planned recipe change; the hint promises that the present recipe stays
 * in use until the chosen time.
 */
export const texts = {
  'recipePlan.title': 'Ubah resep mulai tanggal…',
  'recipePlan.hint': 'Isi resep barunya sesudah ini. Resep sekarang tetap dipakai sampai waktunya.',
  'recipePlan.go': 'Lanjut isi resep',
  'recipePlan.now': 'Sekarang',
  'recipePlan.fromTpl': 'Mulai {when}',
  'recipePlan.move': 'Ganti waktunya',
  'recipePlan.cancel': 'Batalkan perubahan',
};
