/**
 * Indonesian messages for refused stock entries, and the object whose type the English and Chinese
 * tables are declared with. A new key or a renamed placeholder therefore concerns those two as
 * well. Serial refusals that speak of one known piece carry {serial}: with A12, the in-stock
 * message reads “Nomor seri A12 sudah ada di stok.” The not-found message names no number, so
 * nothing has to be passed for it.
 */
export const texts = {
  'error.code.supplierExists': 'Nama itu sudah ada. Hapus saja yang ini dari daftar.',
  'error.code.stockQuantityInvalid': 'Jumlah itu tidak mungkin. Periksa lagi, ya.',
  'error.code.batchCodeRequired': 'Barang ini perlu kode batch dan tanggal kedaluwarsa.',
  'error.code.serialNotFound': 'Nomor seri ini tidak ditemukan.',
  'error.code.serialInStock': 'Nomor seri {serial} sudah ada di stok.',
  'error.code.serialNotInStock': 'Nomor seri {serial} tidak ada di stok. Pilih barang yang lain.',
  'error.code.serialTaken': 'Nomor seri {serial} sudah dipakai barang lain.',
  'error.code.serialSettled':
    'Barang dengan nomor {serial} baru saja terjual atau keluar dari stok, jadi nomornya tidak bisa diubah lagi.',
  'error.code.serialsCountMismatch': 'Jumlah nomor serinya tidak cocok dengan jumlah barang.',
  'error.code.dualUnitWeightRequired': 'Isi beratnya juga.',
  'error.code.dualUnitNeedsWeight':
    'Ini hanya bisa untuk barang yang stoknya dihitung dalam gram, ons, atau kg.',
  'error.code.valuationBeforeLedger': 'Nilai stok untuk tanggal itu belum tercatat.',
  'error.code.stockNotCounted': 'Hitung dulu stoknya, baru bisa diingatkan.',
  'error.code.supplierMissing': 'Pilih pemasoknya dulu.',
  'error.code.stockFromRecipe': 'Jumlahnya mengikuti resep. Hitung bahannya saja.',
  'error.code.returnAboveDelivery': 'Barang yang dikembalikan tidak bisa lebih dari yang datang.',
  'error.code.deliveryInOtherUnit':
    'Barang ini sekarang dihitung dalam satuan lain, jadi kiriman lama tidak bisa diubah. Hitung saja stoknya.',
};
