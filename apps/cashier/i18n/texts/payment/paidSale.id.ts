/**
 * Indonesian label for the receipt button, and the table that types the translations.
 */
export const texts = {
  'paysheet.success.receipt': 'Lihat struk',
};
