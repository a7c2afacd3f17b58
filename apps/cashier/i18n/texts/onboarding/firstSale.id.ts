/**
 * Guides a new user in Indonesian through the first sale and then suggests a tablet to those who
 * sell on a phone. Its type is the key list that the English and Chinese tables refer to. payFirst
 * and orderFirst word the same moment for two ways of working: the first asks for the money now,
 * the second also offers paying later while the guest is seated.
 */
export const texts = {
  'firstSale.title': 'Penjualan pertama Anda',
  'firstSale.step.addMenu': 'Tambahkan yang dijual, dengan harganya.',
  'firstSale.step.noSellable': 'Nyalakan satu yang bisa dijual di sini.',
  'firstSale.step.tap': 'Ketuk yang dibeli pelanggan.',
  'firstSale.step.table': 'Makan di sini? Pilih mejanya.',
  'firstSale.step.tableOnly': 'Pilih meja tamunya.',
  'firstSale.step.payFirst': 'Tekan Bayar dan terima uangnya.',
  'firstSale.step.orderFirst': 'Tekan Bayar, atau Bayar nanti kalau tamunya masih duduk.',
  'firstSale.noPrinter': 'Printer boleh menyusul.',
  'firstSale.hide': 'Sembunyikan',
  'phone.tabletTip.title': 'Bisa juga di tablet',
  'phone.tabletTip.bodyFnb':
    'Di tablet, yang dijual dan pesanannya terlihat bersamaan. Cocok untuk meja kasir.',
  'phone.tabletTip.bodyRetail': 'Di tablet, barang dan belanjaan terlihat bersamaan. Cocok untuk meja kasir.',
  'phone.tabletTip.how':
    'Pasang Meradin di tablet, lalu masuk dengan akun yang sama. Yang dijual dan penjualan Anda sudah ada di sana.',
  'phone.tabletTip.size': 'Paling nyaman dengan layar 8 inci atau lebih.',
  'phone.tabletTip.note': 'HP ini tetap bisa dipakai jualan.',
  'phone.tabletTip.ok': 'Mengerti',
  'phone.tabletTip.share': 'Kirim tautannya',
  'phone.tabletTip.shareMessage': 'Pasang Meradin di tablet: {url}',
};
