/**
 * Indonesian wording for a unit's cleaning, with its end time filled in.
 */
export const texts = {
  'rental.clean.untilTpl': 'Dibersihkan s.d. {time}',
  'rental.clean.note': 'Belum dibersihkan sejak tamu terakhir.',
} as const;
