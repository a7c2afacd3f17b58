/**
 * Indonesian wording for stock figures and sold-out messages. Stock held elsewhere has its own
 * texts, so a cashier can tell goods that are gone from goods on another bill: with {held} as 2,
 * "habis, 2 ada di bon lain".
 */
export const texts = {
  'stock.sizesOutTpl': 'Habis: {list}',
  'stock.outHeldTpl': 'Stok 0 · {held} di bon lain',
  'stock.outOrderedTpl': 'Stok 0 · {held} untuk pre-order',
  'stock.outHereTpl': 'Stok 0 · {held} di bon ini',
  'toast.stockLimitTpl': '{name}: hanya {remaining} yang ada, semua sudah di pesanan',
  'toast.stockLimitHeldTpl': '{name}: {remaining} untuk bon ini, {held} di bon lain',
  'toast.stockLeftTpl': '{name}: tinggal {left} lagi',
  'products.outOfStockToastTpl': '{name} habis',
  'products.outOfStockHeldToastTpl': '{name} habis, {held} ada di bon lain',
  'stock.orderedTpl': '{n} dipesan pelanggan',
  'stock.orderedKeptTpl': '{n} dipesan pelanggan, {kept} disimpan',
  'stock.countAsideTpl': 'Hitung juga {quantity} yang disimpan atau dipasang untuk pelanggan',
};
