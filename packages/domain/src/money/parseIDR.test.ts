/*
 * Checks how typed amounts are read: separators are dropped wherever they stand, so "1.500,50" is
 * 150_050, and a sign must come before "Rp".
 */
import { expect, test } from 'vitest';
import { parseIDR } from './parseIDR.ts';

test.each([
  ['Rp 1.500.000', 1_500_000],
  ['rp.25,000', 25_000],
  [' - Rp 5.000 ', -5_000],
  ['\u00a0Rp\u00a05.000\n', 5_000],
  ['+ 10', 10],
  ['1.500,50', 150_050],
  ['-0', 0],
  ['9.007.199.254.740.991', 9_007_199_254_740_991],
  ['9.007.199.254.740.992', null],
  ['Rp -5.000', null],
  ['12a', null],
  ['1,5jt', null],
  ['Rp', null],
  ['Rp.', null],
  ['-', null],
  ['', null],
])('reads %j as %s', (text, amount) => {
  // `toBe` tells 0 from -0, so "-0" must come back as plain 0.
  expect(parseIDR(text)).toBe(amount);
});
