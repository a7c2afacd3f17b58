export const texts = {
  'parkedOrders.cartEmpty': 'Belum ada item',
  'parkedOrders.summary.single': '{count} {name}',
  'parkedOrders.summary.multi': '{count} item: {first} dan {rest} lainnya',
};
