export const texts = {
  'promo.replacedOfferTpl': '{name} menggantikan {other}',
  'promo.countTpl': '{n} promo',
  'promoEditor.others': 'Dengan promo lain',
  'promoEditor.othersHint':
    'Satu pesanan paling banyak punya satu promo total belanja, dan satu promo untuk tiap item',
  'promoEditor.combines': 'Boleh digabung',
  'promoEditor.alone': 'Sendiri saja',
  'promo.sum.alone': 'Tidak digabung',
  'error.code.promotionNotNow': 'Promo ini tidak berlaku untuk waktu main ini.',
  'error.code.promotionNotNow.cap_total_exhausted':
    'Promo ini sudah diberikan sebanyak yang boleh, juga ke yang masih main.',
  'error.code.promotionNotNow.cap_per_customer_exhausted': 'Member ini sudah mendapat promo ini.',
};
