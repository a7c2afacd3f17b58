import { isEan13 } from '@meradin/domain/catalog/isEan13';

const SHORTEST_BARCODE = 8;
const LONGEST_ON_GOODS = 13;

/** A scanner types a code behind whatever stands in the field that has the focus, such as a word that was searched for. */
export function codeAtEnd(typed: string, isKnown: (code: string) => boolean): string | undefined {
  const text = typed.trim();
  const digits = /\d+$/.exec(text)?.[0] ?? '';
  // Nothing stands before it: that it ends like another's code means nothing.
  if (digits === text && digits.length >= SHORTEST_BARCODE && digits.length <= LONGEST_ON_GOODS)
    return digits;
  for (let at = 0; digits.length - at >= SHORTEST_BARCODE; at++) {
    if (isKnown(digits.slice(at))) return digits.slice(at);
  }
  // Of goods that nobody has entered yet. The figure before it may belong to the word.
  const last = digits.slice(-LONGEST_ON_GOODS);
  if (digits !== text && isEan13(last)) return last;
  return digits.length >= SHORTEST_BARCODE ? digits : undefined;
}
