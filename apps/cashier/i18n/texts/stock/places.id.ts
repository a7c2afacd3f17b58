/**
 * Indonesian names for the stock area and some of its places.
 */
export const texts = {
  'stock.title': 'Stok',
  'stock.place.receive': 'Terima barang',
  'stock.place.expiry': 'Kedaluwarsa',
  'stock.place.transfer': 'Kirim ke outlet',
};
