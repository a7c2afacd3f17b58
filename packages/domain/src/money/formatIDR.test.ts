/*
 * Checks the written forms of rupiah amounts: full, short and in millionths, with attention to
 * signs and rounding borders.
 */
import { expect, test } from 'vitest';
import { fmtIDRshort, formatIDR, formatIDRMicros, formatNumber } from './formatIDR.ts';

test.each([
  [0, 'Rp 0'],
  [999, 'Rp 999'],
  [1_000, 'Rp 1.000'],
  [-1_250_000, '-Rp 1.250.000'],
])('%i is written %s', (amount, text) => {
  expect(formatIDR(amount)).toBe(text);
});

test('leaves the symbol out of plain numbers', () => {
  expect(formatNumber(-1_250_000)).toBe('-1.250.000');
});

// 999,950,000 is 9,999.5 tenths of a million, which rounds to 10,000 and so moves on to billions.
test.each([
  [999_999, 'Rp 999.999'],
  [1_000_000, 'Rp 1jt'],
  [1_250_000, 'Rp 1,3jt'],
  [12_340_000, 'Rp 12,3jt'],
  [999_940_000, 'Rp 999,9jt'],
  [999_950_000, 'Rp 1M'],
  [2_345_000_000, 'Rp 2,3M'],
  [1_234_567_890_123, 'Rp 1234,6M'],
  [-1_500_000, '\u2212Rp 1,5jt'],
])('%i is %s in short', (amount, text) => {
  expect(fmtIDRshort(amount)).toBe(text);
});

// Halves round away from zero. -4,999 rounds to nothing and therefore loses its minus sign.
test.each([
  [1_234_500_000, 'Rp 1.234,5'],
  [1_234_050_000, 'Rp 1.234,05'],
  [1_234_560_000, 'Rp 1.234,56'],
  [12_345, 'Rp 0,01'],
  [999_995_000, 'Rp 1.000'],
  [-15_000, '-Rp 0,02'],
  [-4_999, 'Rp 0'],
])('%i micro-rupiah are %s', (micros, text) => {
  expect(formatIDRMicros(micros)).toBe(text);
});
