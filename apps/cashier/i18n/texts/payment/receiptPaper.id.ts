/**
 * Indonesian labels for the compact layout, QR code and halal badge, whose keys type the English
 * and Chinese tables.
 */
export const texts = {
  'receiptPaper.compact': 'Struk ringkas',
  'receiptPaper.compactDesc': 'Lebih pendek, hemat kertas 80 mm',
  'receiptPaper.code': 'Kode QR di struk',
  'receiptPaper.codeDesc': 'Pelanggan membuka struknya di HP',
  'receiptPaper.halal': 'Tanda halal',
  'receiptPaper.halalDesc': 'Hanya kalau semua pesanannya halal',
  'receiptPaper.halalBody': 'Sertifikat dari',
};
