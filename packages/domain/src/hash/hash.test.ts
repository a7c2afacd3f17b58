/*
 * Checks the hashes and the key derivation against fixed hex results. Text goes through utf8 and
 * results through toHex, so a mistake in either fails here too.
 */
import { expect, test } from 'vitest';
import { toHex, utf8 } from './bytes.ts';
import { pbkdf2Sha256Hex } from './pbkdf2.ts';
import { hmacSha256, hmacSha256Hex, sha256, sha256Hex } from './sha256.ts';

test('gives the published digests', () => {
  expect(sha256Hex('abc')).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad');
  expect(hmacSha256Hex('Jefe', 'what do ya want for nothing?')).toBe(
    '5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843',
  );
});

/** One digest over those of every length up to two blocks, where the padding changes its shape. */
test.each([
  ['sha256', sha256, '060210f4abf9c358fa8fd39207b20934814e314a11163804a4baa515c2c93211'],
  [
    'hmacSha256',
    (key: Uint8Array) => hmacSha256(key, utf8('kopi ☕ 🍩 é')),
    'd81dc3bbe79ab3fcabd624cfb25839a73181260fd61e6db8edae1f166cb252c3',
  ],
])('%s pads every length right', (_name, digest, expected) => {
  // Lengths 0 to 130. In the HMAC case they are key lengths, so those above 64 also cover keys
  // that are hashed first.
  const lengths = Array.from({ length: 131 }, (_, length) => length);
  const all = lengths.flatMap((length) => [...digest(Uint8Array.from({ length }, (_, i) => (i * 37) % 256))]);
  expect(toHex(sha256(Uint8Array.from(all)))).toBe(expected);
});

// 64 bytes take two full blocks of 32; 45 cut the second to 13. The 70-character password exceeds
// one hash block, and 300 iterations run past several yields.
test.each([
  [
    'passwd',
    'salt',
    1,
    64,
    '55ac046e56e3089fec1691c22544b605f94185216dde0465e68b9d57c20dacbc49ca9cccf179b645991664b39d77ef317c71b845b1e30bd509112041d3a19783',
  ],
  [
    'x'.repeat(70),
    'NaCl',
    300,
    45,
    '5c62ed4f7b027f5d9a8148e4063c47553834ceb9773b84d85589497332f1dc2cfbdc13a670d095af65ecade335',
  ],
])('derives the key of %s', (password, salt, iterations, length, expected) => {
  expect(pbkdf2Sha256Hex(password, salt, iterations, length)).toBe(expected);
});
