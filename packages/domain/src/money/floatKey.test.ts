/*
 * Checks the amount pad key by key, including its upper limit.
 */
import { expect, test } from 'vitest';
import { applyFloatKey } from './floatKey.ts';

// Exactly 1,000,000,000 is accepted; a key that would go beyond it leaves the amount as it was.
// 'back' ignores `replace`.
test.each([
  ['300.000', '5', false, '3.000.005'],
  ['300.000', '5', true, '5'],
  ['300.000', 'back', true, '30.000'],
  ['300.000', 'clear', false, '0'],
  ['0', 'back', false, '0'],
  ['', '000', false, '0'],
  ['12', '000', false, '12.000'],
  ['1.000.000', '000', false, '1.000.000.000'],
  ['1.000.001', '000', false, '1.000.001'],
  ['100.000.000', '1', false, '100.000.000'],
  ['12', 'sign', false, '12'],
])('%s, then %s (over the offered amount: %s), gives %s', (text, key, replace, next) => {
  expect(applyFloatKey(text, key, replace)).toBe(next);
});
