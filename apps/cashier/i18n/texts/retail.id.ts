export const texts = {
  'retail.nav.segRetail': 'Eceran',
  'retail.nav.segWholesale': 'Grosir',
  'retail.nav.segDelivery': 'Antar',
};
