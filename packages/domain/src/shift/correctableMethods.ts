/** Between these, a payment may be moved when the cashier has tapped the wrong one. Others are settled elsewhere. */
const CORRECTABLE_METHODS: readonly string[] = [
  'cash',
  'qris',
  'qris_static',
  'edc_card',
  'manual_edc',
  'gopay',
  'ovo',
  'dana',
  'shopeepay',
  'linkaja',
  'manual_transfer',
];

export const isCorrectableMethod = (method: string): boolean => CORRECTABLE_METHODS.includes(method);
