export const texts = {
  'promo.line.freeTpl': '{n} gratis · {name}',
  'promo.sums.taxWithinTpl': 'Termasuk {tax}',
};
