import { refuse } from '../refusal.ts';

const isAt = (bytes: Uint8Array, text: string, at: number) =>
  [...text].every((letter, index) => bytes[at + index] === letter.charCodeAt(0));

/** What the bytes are, whatever the sender calls them; refuses all but pictures. */
export function pictureType(bytes: Uint8Array, refusalStatus = 422): string {
  if (bytes[0] === 0xff && bytes[1] === 0xd8 && bytes[2] === 0xff) return 'image/jpeg';
  if (bytes[0] === 0x89 && isAt(bytes, 'PNG', 1)) return 'image/png';
  if (isAt(bytes, 'RIFF', 0) && isAt(bytes, 'WEBP', 8)) return 'image/webp';
  return refuse(refusalStatus, 'invalid_image');
}
