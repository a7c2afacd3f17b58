/*
 * Two tables of examples, one for short amounts and one for phone numbers, with rounding limits
 * and texts that stay unchanged.
 */
import { expect, test } from 'vitest';
import { formatMemberPhone } from './formatMemberPhone.ts';
import { formatRpShort } from './formatRpShort.ts';

// 999_499 rounds down to 999rb; 999_500 would round up to 1000rb, so it moves on to jt.
test.each([
  [999, 'Rp 999'],
  [1_500, 'Rp 2rb'],
  [999_499, 'Rp 999rb'],
  [999_500, 'Rp 1jt'],
  [1_250_000, 'Rp 1,3jt'],
  [15_000_000, 'Rp 15jt'],
])('%i is short for %s', (amount, text) => {
  expect(formatRpShort(amount)).toBe(text);
});

// The last four digits are split off first: 857, then 00, then 0011. "+62857" has no digit left
// after its first three, so it stays.
test.each([
  ['+6285700001111', '+62 857-0000-1111'],
  ['+62857000011', '+62 857-00-0011'],
  ['+628570', '+62 857-0'],
  ['+62857', '+62857'],
  ['0857 0000 1111', '0857 0000 1111'],
])('%s is read as %s', (stored, text) => {
  expect(formatMemberPhone(stored)).toBe(text);
});
