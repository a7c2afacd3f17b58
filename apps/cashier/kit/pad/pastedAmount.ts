const INDONESIAN = /^(\d{1,3}(?:\.\d{3})+)(?:,(\d{1,2}))?$/;
const ENGLISH = /^(\d{1,3}(?:,\d{3})+)(?:\.(\d{1,2}))?$/;
const PLAIN = /^(\d+),(\d+)$/;

/** Pad text of an amount copied from elsewhere, such as "Rp 1.250.000,50"; null when it isn't one. */
export function parsePastedAmount(
  pasted: string,
  { comma = false }: { comma?: boolean } = {},
): string | null {
  const text = pasted.replace(/rp|\s/gi, '');
  if (/^\d+$/.test(text)) return text;
  const read = INDONESIAN.exec(text) ?? ENGLISH.exec(text) ?? (comma ? PLAIN.exec(text) : null);
  if (!read) return null;
  const [, whole = '', fraction] = read;
  return whole.replace(/[.,]/g, '') + (comma && fraction ? `,${fraction}` : '');
}

/** Whoever types 12.500 on a keyboard means thousands, though the dot was taken as a decimal comma. */
export const dotLooksGrouped = (text: string, commaFromDot: boolean) =>
  commaFromDot && /^\d+,\d{3}$/.test(text);
