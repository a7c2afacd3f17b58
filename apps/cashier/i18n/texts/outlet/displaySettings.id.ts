export const texts = {
  'settings.display.panel': 'Layar pelanggan',
  'settings.display.title': 'Layar pelanggan',
  'settings.display.desc': 'Tamu melihat pesanan, total, dan kode QRIS-nya',
  'settings.display.code.body':
    'Buka {address} di browser layar itu, lalu ketik kode ini. Berlaku sampai {time}.',
};
