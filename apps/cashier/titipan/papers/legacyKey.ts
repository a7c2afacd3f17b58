/** Numbers of notas on paper are the same however somebody writes their dashes and blanks. */
export const legacyKey = (number: string): string => number.replace(/[^a-z0-9]/gi, '').toLowerCase();
