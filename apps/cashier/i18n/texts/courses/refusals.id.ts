/**
 * Indonesian messages for refused course enrolments and make-up classes. Beneath the general
 * kursusMakeupInvalid text, six longer keys name the reason: an unexcused absence, no make-up on
 * offer, another course, an unusable session, a missed deadline or a repeat.
 */
export const texts = {
  'error.code.kursusSlotFull': 'Kursus ini sudah penuh.',
  'error.code.courseTakenAlready': 'Peserta ini sudah ikut kursus itu.',
  'error.code.kursusMakeupInvalid': 'Kelas pengganti ini tidak bisa dipakai.',
  'error.code.kursusMakeupInvalid.not_excused': 'Hanya ketidakhadiran dengan izin yang bisa diganti.',
  'error.code.kursusMakeupInvalid.not_allowed': 'Kursus ini tidak menyediakan kelas pengganti.',
  'error.code.kursusMakeupInvalid.item': 'Kelas pengganti harus dari kursus yang sama.',
  'error.code.kursusMakeupInvalid.session': 'Pertemuan ini tidak bisa dipakai sebagai pengganti.',
  'error.code.kursusMakeupInvalid.window': 'Batas waktu kelas penggantinya sudah lewat.',
  'error.code.kursusMakeupInvalid.repeat': 'Ketidakhadiran ini sudah diganti.',
};
