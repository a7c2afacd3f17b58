/*
 * Checks the rules that decide which reads count as a scan, with times and known codes passed in,
 * so that no camera, clock or screen is needed. Camera reads are written as short strings and
 * filtered through one `makeSightings`, whose memory carries over from read to read. The last test
 * compares a file of an installed package with the hash that another one exports.
 */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { ZXING_WASM_SHA256 } from 'barcode-detector/ponyfill';
import { expect, test } from 'vitest';
import { codeAtEnd } from './codeAtEnd';
import { makeSightings } from './makeSightings';
import { submittedScanText } from './submittedScanText';

/** Reads of "A@0 A@100": each code with its time. Gives those that count. */
function counted(reads: string, ...options: Parameters<typeof makeSightings>) {
  const isNew = makeSightings(...options);
  return reads
    .split(' ')
    .filter((read) => {
      // "A@100p" is code A at 100 ms during a pause. A code is one character here; a read in
      // another form gives null and throws.
      const [, code, at, paused] = /^(\w)@(\d+)(p?)$/.exec(read)!;
      return isNew(code!, Number(at), paused === 'p');
    })
    .join(' ');
}

// Each read renews the time: 1199 - 500 is 699, just under `GONE_MS`, so A is still in view, while
// 700 - 0 reaches it and counts again.
test.each([
  ['held for long', 'A@0 A@500 A@1000 A@1500', 'A@0'],
  ['away for half a second', 'A@0 A@500 A@1199', 'A@0'],
  ['away for longer', 'A@0 A@700', 'A@0 A@700'],
  ['two at once', 'A@0 B@10 A@100 B@110', 'A@0 B@10'],
  ['shown during a pause', 'A@0p A@100p A@200', 'A@200'],
])('a code %s', (_what, reads, expected) => {
  expect(counted(reads)).toBe(expected);
});

// The held A at 0 is swallowed but noted, and 800 - 100 makes it gone. With `releaseHeld`, the
// time runs from the first read of any code, here B at 0: A at 699 is still the held one, at 700
// it counts.
test('the code that was already handled counts only when shown again', () => {
  expect(counted('A@0 A@100 A@800', 'A')).toBe('A@800');
  expect(counted('A@5000 B@5001', 'A')).toBe('B@5001');
  expect(counted('B@0 A@699', 'A', { releaseHeld: true })).toBe('B@0');
  expect(counted('B@0 A@700', 'A', { releaseHeld: true })).toBe('B@0 A@700');
});

test('a scanned text is one line, from the event rather than the field', () => {
  expect(submittedScanText({ nativeEvent: { text: '8991\t002\n' } }, '8991')).toBe('8991 002');
  expect(submittedScanText({}, ' 8991 ')).toBe('8991');
});

test.each([
  ['a word that was searched for', 'susu8999000010002', '8999000010002'],
  ['a word that ends in a figure', 'susu 28999000010002', '8999000010002'],
  ['a code that is known and short', 'indomie 1200012345', '00012345'],
  ['goods that nobody has entered', 'susu 28991234567891', '8991234567891'],
  ['a code of the shop’s own, as yet unknown', '1234567890123456', '1234567890123456'],
  ['nothing, that ends like another’s', '8991200012345', '8991200012345'],
  ['no code at all', 'susu 250', undefined],
])('a scanner’s code behind %s', (_what, typed, code) => {
  // Behind "susu 2", the 14 digits are unknown as a whole, but known without the first. Digits
  // alone skip this search if they are 8 to 13 long, so 8991200012345 isn't cut to the known
  // 00012345.
  expect(codeAtEnd(typed, (each) => ['8999000010002', '00012345'].includes(each))).toBe(code);
});

test('the reader that we serve is the one that the package expects', () => {
  const file = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm');
  expect(createHash('sha256').update(readFileSync(file)).digest('hex')).toBe(ZXING_WASM_SHA256);
});
