export const texts = {
  'error.code.staffNotWorking': 'Petugas ini tidak bekerja di jam itu.',
  'error.code.queueNumberStartInvalid': 'Nomor antrean awal harus 1 sampai 9000.',
  'error.code.staffIsOwner': 'Pemilik usaha selalu ada di daftar. Matikan “Melayani pelanggan” saja.',
  'error.code.staffAccountTaken': 'Akun itu sudah dipakai {name}.',
};
