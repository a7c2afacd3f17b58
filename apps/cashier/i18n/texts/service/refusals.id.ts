export const texts = {
  'error.code.staffIsOwner': 'Pemilik usaha selalu ada di daftar. Matikan “Melayani pelanggan” saja.',
  'error.code.staffAccountTaken': 'Akun itu sudah dipakai {name}.',
};
