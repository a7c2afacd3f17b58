/** Ways to pay that can be shared out over several orders: whatever the cashier has seen by themselves. */
export const SHARED_METHODS = [
  ...['cash', 'edc_card', 'manual_edc', 'qris', 'qris_static', 'va', 'manual_transfer'],
  ...['gopay', 'ovo', 'dana', 'shopeepay', 'linkaja'],
];
