export const texts = {
  'rental.do.discount.paidAhead': 'Waktunya sudah dibayar di muka, tidak ada yang didiskon.',
} as const;
