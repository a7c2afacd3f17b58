import { getRandomValues } from './randomValues';

/**
 * Everything that must not be guessed or repeat: event ids, link tokens, suggested PINs.
 * Fails where the platform has no secure source; there is no second-best one.
 */
export function secureRandomBytes(count: number): Uint8Array {
  return getRandomValues(new Uint8Array(count));
}

/** From 0 to `bound` - 1, each as likely as the others. */
export function secureRandomInt(bound: number): number {
  // The uneven rest at the top of the 32-bit range would favour the small numbers.
  const fair = 2 ** 32 - (2 ** 32 % bound);
  for (;;) {
    const [drawn = 0] = getRandomValues(new Uint32Array(1));
    if (drawn < fair) return drawn % bound;
  }
}

export function secureRandomString(length: number, alphabet: string): string {
  return Array.from({ length }, () => alphabet[secureRandomInt(alphabet.length)]).join('');
}

/** Built from bytes, since browsers offer `randomUUID` only on https and localhost. */
export function secureUuidV4(): string {
  const bytes = secureRandomBytes(16);
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}
