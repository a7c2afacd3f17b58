const config = (method: string, enabled: boolean, display_order: number) => ({
  method,
  enabled,
  display_order,
});

/** Of an outlet that has chosen nothing yet. */
export const DEFAULT_PAYMENT_METHODS: readonly ReturnType<typeof config>[] = [
  config('cash', true, 100),
  config('qris', true, 200),
  config('qris_static', false, 210),
  config('qris_dynamic', false, 220),
  config('edc_card', true, 300),
  config('manual_edc', false, 310),
  config('gopay', true, 400),
  config('ovo', true, 410),
  config('dana', true, 420),
  config('shopeepay', true, 430),
  config('linkaja', true, 440),
  config('va', true, 500),
  config('manual_transfer', true, 510),
  config('voucher', false, 600),
];
