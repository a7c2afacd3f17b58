/**
 * Indonesian wording for a changed hourly rate, new rate first, old one after.
 */
export const texts = {
  'rental.do.guest.rateTpl': 'Mulai sekarang {to} per jam, tadinya {from}',
} as const;
