/**
 * Indonesian texts for moving a guest's reservation and keeping the new place; the other two
 * languages derive their type from these keys.
 */
export const texts = {
  'reservasi.moveHoldTitle': 'Pindah ke {code}',
  'reservasi.moveHoldBody': '{name} datang {time} dan bermain di {code}.',
  'reservasi.holdLabel': 'Disimpan berapa lama?',
  'reservasi.holdHours': '{n} jam',
  'reservasi.moveHoldConfirm': 'Simpan {code}',
};
