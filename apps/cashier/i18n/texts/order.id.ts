/**
 * Indonesian wording for orders; both count texts are alike because the noun doesn't change with
 * number.
 */
export const texts = {
  'order.tableTpl': 'Meja {code}',
  'order.itemCountOneTpl': '{n} item',
  'order.itemCountTpl': '{n} item',
  'orders.loadError': 'Pesanan belum bisa dimuat. Coba lagi',
  'tableOrders.source.waiter': 'Pelayan',
  'fulfillment.dine_in': 'Makan di sini',
  'fulfillment.takeaway': 'Bawa pulang',
  'fulfillment.delivery': 'Antar',
  'fulfillment.retail': 'Belanja',
  'fulfillment.wholesale': 'Grosir',
};
