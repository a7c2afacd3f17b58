/** What the table holds from byte 128 on. */
const UPPER_HALF =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜ¢£¥₧ƒáíóúñÑªº¿⌐¬½¼¡«»░▒▓│┤╡╢╖╕╣║╗╝╜╛┐└┴┬├─┼╞╟╚╔╩╦╠═╬╧╨╤╥╙╘╒╓╫╪┘┌█▄▌▐▀αßΓπΣσµτΦΘΩδ∞φε∩≡±≥≤⌠⌡÷≈°∙·√ⁿ²■';

/** Signs that every slip has and the table lacks. A line drawn as a picture for one of them takes 35 times the bytes. */
const LOOKALIKES: Record<string, string> = {
  '×': 'x',
  '…': '.',
  '—': '-',
  '–': '-',
  '−': '-',
  '‑': '-',
  '•': '·',
  '‘': "'",
  '’': "'",
  '“': '"',
  '”': '"',
  '\u00a0': ' ',
  '\u202f': ' ',
};

const byteOf = new Map<string, number>([...UPPER_HALF].map((char, index) => [char, 128 + index]));
for (const [char, plain] of Object.entries(LOOKALIKES))
  byteOf.set(char, byteOf.get(plain) ?? plain.charCodeAt(0));

const STAND_IN = 63; // ?

export function isInCp437(text: string): boolean {
  for (const char of text) if (char.charCodeAt(0) > 127 && !byteOf.has(char)) return false;
  return true;
}

/** One byte for each character; what the table lacks becomes a question mark. */
export function encodeCp437(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length);
  let length = 0;
  for (const char of text) {
    const code = char.charCodeAt(0);
    bytes[length++] = code < 128 ? code : (byteOf.get(char) ?? STAND_IN);
  }
  return bytes.slice(0, length);
}

export const decodeCp437 = (byte: number): string =>
  byte < 128 ? String.fromCharCode(byte) : (UPPER_HALF[byte - 128] ?? ' ');
