export const texts = {
  'manualDiscount.overLimit.titleTpl': 'Diskon {share}',
  'manualDiscount.overLimit.limitTpl': 'Di atas {pct}% perlu manajer',
  'manualDiscount.overLimit.limitAll': 'Diskon yang diketik sendiri perlu PIN manajer',
  'manualDiscount.overLimit.blockedAll': 'Anda hanya bisa memberi diskon dan promo yang sudah disiapkan',
  'manualDiscount.overLimit.limitAllIncl': 'Setiap diskon perlu PIN manajer',
  'manualDiscount.overLimit.blockedTpl':
    'Anda bisa memberi diskon sampai {pct}%. Minta manajer untuk yang lebih besar',
  'manualDiscount.overLimit.blockedAllIncl': 'Hanya manajer yang bisa memberi diskon',
  'discountLimit.panel': 'Diskon',
  'discountLimit.title': 'Batas diskon kasir',
  'discountLimit.desc': 'Diskon yang lebih besar perlu PIN manajer',
  'discountLimit.none': 'Tanpa batas',
  'discountLimit.all': 'Selalu PIN',
};
