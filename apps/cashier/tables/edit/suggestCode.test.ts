import { expect, test } from 'vitest';
import { suggestCode } from './suggestCode';

test.each([
  ['M-01 M-02 VIP1', 'M-03'],
  ['A9 A10', 'A11'],
  ['A01 A2', 'A03'],
  ['B1 A1', 'B2'],
  ['9 10', '11'],
  ['T1-2', 'T1-3'],
  ['1 2 Meja_3 Meja_4', '5'],
  ['Bar Teras', ''],
])('after %s comes "%s"', (codes, next) => {
  expect(suggestCode(codes.split(' ').map((code) => ({ code: code.replace('_', ' ') })))).toBe(next);
});
