/**
 * Indonesian texts for preorders in the cart, typing the translations. {day} follows siap
 * directly, so its value must read well after that word.
 */
export const texts = {
  'preorderCart.ask': 'Pre-order, siap {day}',
  'preorderCart.takeOne': 'Ambil dari rak',
  'preorderCart.tile': 'Pre-order',
  'preorderCart.make': 'Jadikan pre-order',
  'preorderCart.ready': 'Siap {day}',
  'preorderCart.tag': 'Pre-order, siap {day}. Ubah',
  'preorderCart.dayTitle': 'Kapan barangnya siap?',
  'preorderCart.takeNow': 'Dibawa sekarang',
  'preorderCart.total': 'Total',
  'preorderCart.later': 'Saat ambil, {n} pre-order',
  'preorderCart.now': 'Dibayar sekarang',
};
