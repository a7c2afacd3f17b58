import { expect, test } from 'vitest';
import { platformOf } from './platformOf';

const paidBy = (method: string) => ({ deposit: { payment: { method, amount: 50_000 }, label: method } });

test.each([
  ['a unit, not paid yet', {}, true, 'ayo'],
  ['a table instead, paid there', paidBy('ayo'), false, 'ayo'],
  ['a table instead, paid there before', { paid: 50_000 }, false, 'ayo'],
  ['a table instead, paid here', paidBy('cash'), false, null],
  ['a table instead, nothing paid', {}, false, null],
])('who had booked elsewhere and gets %s', (_what, money, isUnit, platform) => {
  expect(platformOf({ platform: 'ayo', ...money }, isUnit)).toBe(platform);
});
