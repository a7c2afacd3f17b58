/**
 * Provides the Indonesian wording for connecting a customer display to a till, and is the key type
 * for the English and Chinese tables. The code text needs both {address} and {time}: without them
 * staff would know neither where to type the code nor how long it lasts.
 */
export const texts = {
  'settings.display.panel': 'Layar pelanggan',
  'settings.display.title': 'Layar pelanggan',
  'settings.display.desc':
    'Pelanggan melihat pesanan, total, dan kode QRIS dari kasir di sebelahnya. Sambungkan dari kasir itu.',
  'settings.display.code.body':
    'Buka {address} di browser layar itu, lalu ketik kode ini. Berlaku sampai {time}.',
  'settings.display.showCode': 'Tampilkan kode',
  'settings.display.openHere': 'Buka di perangkat ini',
  'settings.display.deviceTpl': 'Layar {nth}',
  'settings.display.allTills':
    'Menampilkan pesanan semua kasir. Lepas, lalu sambungkan lagi dari kasir di sebelahnya.',
  'settings.display.connect.blocked': 'Browser memblokir tab baru. Izinkan dulu, lalu coba lagi.',
  'settings.display.connect.offline': 'Tidak ada internet. Coba lagi setelah tersambung.',
  'settings.display.connect.noPermission': 'Anda belum boleh menyambungkan layar. Minta manajer.',
  'settings.display.connect.failed': 'Kodenya belum bisa dibuat. Coba lagi.',
};
