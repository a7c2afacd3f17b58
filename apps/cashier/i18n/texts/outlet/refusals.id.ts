/**
 * Holds the Indonesian refusals about an outlet's names, tax number and settings, and lends its
 * type to the English and Chinese tables. The values are typed as plain string, so translations
 * are free in their wording. Renaming a key here changes what both translations are checked
 * against.
 */
export const texts = {
  'error.code.moduleOff': 'Fitur ini belum aktif di outlet ini.',
  'error.code.hiburanSettingsChanged': 'Pengaturan pajak hiburan baru saja diubah. Muat ulang dulu.',
  'error.code.outletNameRequired': 'Isi nama outletnya dulu.',
  'error.code.outletNameTooLong': 'Nama outletnya terlalu panjang.',
  'error.code.outletInvalid': 'Ada isian yang tidak sesuai. Periksa lagi, lalu simpan.',
  'error.code.tenantNameTooLong': 'Nama usahanya terlalu panjang. Paling banyak 80 huruf.',
  'error.code.businessNameIsEmail': 'Itu alamat email. Isi nama usaha yang dikenal pelanggan.',
  'error.code.legalNameRequired': 'Isi nama resmi usahanya dulu.',
  'error.code.legalNameTooLong': 'Nama resminya terlalu panjang.',
  'error.code.legalNameOwnerOnly': 'Nama resmi dan NPWP hanya bisa diubah pemilik.',
  'error.code.npwpInvalid': 'NPWP terdiri dari 15 atau 16 angka. Periksa lagi.',
};
