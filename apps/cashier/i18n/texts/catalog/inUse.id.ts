/**
 * Indonesian reasons why an item can't be deleted for good; nouns keep one form, so {n} alone is
 * enough.
 */
export const texts = {
  'itemRemoval.sheet.usedTpl': 'Masih dipakai: {where}. Karena itu tidak bisa dihapus selamanya.',
  'itemRemoval.reason.salesMany': 'banyak penjualan',
  'itemRemoval.reason.sales': '{n} penjualan',
  'itemRemoval.reason.stock': 'catatan stok',
  'itemRemoval.reason.purchases': 'pembelian',
  'itemRemoval.reason.recipes': '{n} resep',
  'itemRemoval.reason.pakets': '{n} paket',
};
