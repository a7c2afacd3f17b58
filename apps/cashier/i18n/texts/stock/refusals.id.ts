export const texts = {
  'error.code.stockQuantityInvalid': 'Jumlah itu tidak mungkin. Periksa lagi, ya.',
  'error.code.batchCodeRequired': 'Barang ini perlu kode batch dan tanggal kedaluwarsa.',
};
