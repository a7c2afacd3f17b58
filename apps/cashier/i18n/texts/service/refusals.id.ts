export const texts = {
  'error.code.staffNotWorking': 'Petugas ini tidak bekerja di jam itu.',
  'error.code.queueNumberStartInvalid': 'Nomor antrean awal harus 1 sampai 9000.',
};
