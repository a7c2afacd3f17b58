/**
 * Indonesian tab names, readonly, whose keys type the other languages.
 */
export const texts = {
  'kelas.tab.booking': 'Booking',
  'kelas.tab.kelas': 'Kelas',
} as const;
