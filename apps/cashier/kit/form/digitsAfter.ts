import { parsePastedAmount } from '../pad/pastedAmount';

/**
 * What a field of digits makes of its new text. Stray characters are dropped, but not from a pasted "12.500,00":
 * its digits alone would be a hundred times as much. A pasted text that is no whole amount changes nothing.
 */
export function digitsAfter(before: string, text: string): string {
  const digits = text.replace(/\D/g, '');
  const pasted = /\d[.,]\d/.test(text) && digits !== before;
  return pasted ? (parsePastedAmount(text) ?? before) : digits;
}

/** The same for a field that shows its amount with dots, which come and go as it is typed. */
export const amountDigits = (text: string): string => parsePastedAmount(text) ?? text.replace(/\D/g, '');
