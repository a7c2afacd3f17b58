/** Soft grounds for people’s initials, by the keys that are stored. The same in light and dark schemes. */
export const PERSON_COLORS = {
  1: '#D3E4FF',
  2: '#C8EEE6',
  3: '#E4DCFE',
  4: '#DCE3EC',
  5: '#DDEFC9',
  6: '#CBEBF8',
  7: '#F6DCF0',
  8: '#EADFD3',
} as const;

export const PERSON_INK = '#0F172A';
