/**
 * Indonesian wording for discounts on playing time that start later or find nothing to reduce.
 */
export const texts = {
  'rental.do.discount.missingTpl': 'Kurang {time}',
  'rental.do.discount.fromTpl': 'Berlaku mulai {time}',
  'rental.do.discount.paidAhead': 'Waktunya sudah dibayar di muka, tidak ada yang didiskon.',
} as const;
