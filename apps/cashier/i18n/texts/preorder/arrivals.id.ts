/**
 * Indonesian texts for goods that preorder customers wait for, typing both translations.
 */
export const texts = {
  'preorderArrivals.title': 'Ada pelanggan yang menunggu barang ini',
  'preorderArrivals.of': '{n} dari {all}',
  'preorderArrivals.go': 'Simpan untuk {n} pre-order',
  'preorderArrivals.done': '{n} pre-order ditandai',
  'preorderArrivals.see': 'Lihat',
};
