/**
 * Reference wording for refused station and kitchen state changes. Only 'stationExists' takes a
 * value, the {name} already in use.
 */
export const texts = {
  'error.code.invalidKitchenTransition': 'Status pesanan ini sudah diubah dari perangkat lain.',
  'error.code.stationExists': 'Bagian “{name}” sudah ada.',
  'error.code.stationNameRequired': 'Isi nama bagiannya dulu.',
  'error.code.stationNameTooLong': 'Nama bagian paling panjang 40 huruf.',
  'error.code.stationNotFound': 'Bagian ini sudah tidak ada. Muat ulang, lalu coba lagi.',
};
