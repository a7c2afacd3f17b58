/**
 * Indonesian phrases for where a cost comes from: stock, purchase or outlets.
 */
export const texts = {
  'costSource.wac': 'rata-rata stok',
  'costSource.last_purchase': 'beli terakhir',
  'costSource.all_outlets': 'rata-rata semua outlet',
};
