/*
 * Checks that only unsigned whole rupiah pass; leading zeros count toward the 16 digits allowed,
 * so a long padded 12 is refused.
 */
import { expect, test } from 'vitest';
import { parseMarketplaceIDR } from './parseMarketplaceIDR.ts';

test.each([
  ['125000', 125_000],
  ['125000.00', 125_000],
  ['0012', 12],
  ['125000.50', null],
  ['125.000', null],
  ['-5', null],
  ['.00', null],
  ['', null],
  ['9999999999999999', null],
  ['00000000000000012', null],
])('reads "%s" as %s', (text, amount) => {
  expect(parseMarketplaceIDR(text)).toBe(amount);
});
