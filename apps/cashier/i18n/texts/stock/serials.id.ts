/**
 * Indonesian labels for looking up, entering and restating serial numbers; the English and Chinese
 * tables take their type from it. The counter needs no plural choice, since “nomor” stays the
 * same: 1 and 3 give “1 dari 3 nomor”.
 */
export const texts = {
  'stock.place.serials': 'Nomor seri',
  'serial.lookupHint':
    'Scan nomor pada barang untuk melihat apakah masih di stok, sudah terjual, atau dikembalikan.',
  'serial.status.in_stock': 'Di stok',
  'serial.status.sold': 'Terjual',
  'serial.status.returned': 'Dikembalikan',
  'serial.status.written_off': 'Tidak dijual lagi',
  'serial.soldOnTpl': 'Terjual {when}',
  'serial.toSale': 'Lihat transaksinya',
  'serial.to.in_stock': 'Kembalikan ke stok',
  'serial.to.returned': 'Catat dikembalikan',
  'serial.to.written_off': 'Keluarkan dari stok',
  'receive.lack.serials': 'Nomor seri belum lengkap',
  'serial.enter': 'Scan atau ketik nomor seri',
  'serial.enteredTpl': '{n} dari {of} nomor',
  'serial.removeTpl': 'Hapus {serial}',
};
