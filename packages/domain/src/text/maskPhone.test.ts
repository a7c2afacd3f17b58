/*
 * Shows that numbers without a plus, with inner spaces or under eight digits are masked whole.
 */
import { expect, test } from 'vitest';
import { maskPhone } from './maskPhone.ts';

test.each([
  [' +6281234567890 ', '+62 ••••-7890'],
  ['+12025550123', '+1 ••••-0123'],
  ['+1234567', '••••'],
  ['081234567890', '••••'],
  ['+62 812-3456', '••••'],
  ['  ', ''],
])('%j is printed as %j', (phone, printed) => {
  expect(maskPhone(phone)).toBe(printed);
});
