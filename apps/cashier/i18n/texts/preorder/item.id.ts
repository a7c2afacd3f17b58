export const texts = {
  'preorder.item.enabled': 'Biasa dipesan dulu',
  'preorder.item.enabledHint': 'Kalau habis, kasir langsung menawarkan pre-order.',
  'preorder.item.lead': 'Barang siap setelah',
  'preorder.item.example': 'Dipesan {from}, siap {to}',
};
