export const texts = {
  'stock.sizesOutTpl': 'Habis: {list}',
  'stock.outHeldTpl': 'Habis · {held} di bon lain',
  'stock.outHereTpl': 'Habis · {held} di bon ini',
  'toast.stockLimitTpl': '{name}: hanya {remaining} yang ada, semua sudah di pesanan',
  'toast.stockLimitHeldTpl': '{name}: {remaining} untuk bon ini, {held} di bon lain',
  'toast.stockLeftTpl': '{name}: tinggal {left} lagi',
  'products.outOfStockToastTpl': '{name} habis',
  'products.outOfStockHeldToastTpl': '{name} habis, {held} ada di bon lain',
};
