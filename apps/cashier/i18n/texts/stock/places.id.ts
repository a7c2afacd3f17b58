export const texts = {
  'stock.title': 'Stok',
  'stock.place.receive': 'Terima barang',
};
