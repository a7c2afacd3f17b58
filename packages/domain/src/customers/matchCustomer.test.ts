/*
 * Runs queries against one customer with a full number, then against one whose number has no
 * prefix.
 */
import { expect, test } from 'vitest';
import { customerMatchesQuery } from './matchCustomer.ts';

// "628" is found as plain text, before the minimum of four digits counts. "kopi 0811" fails
// because letters rule out the comparison by number.
test.each([
  ['budi SAN', true],
  ['0811-22', true],
  ['+62 811 2233', true],
  ['811 2233', true],
  ['0812', false],
  ['kopi 0811', false],
  ['628', true],
  ['', true],
])('“%s” finds Budi Santoso, +628112233: %s', (query, found) => {
  expect(customerMatchesQuery({ name: 'Budi Santoso', phone: '+628112233' }, query)).toBe(found);
});

// "62811" leaves 811, just enough for a beginning; "6281" leaves 81, which is too short, and "628"
// has fewer than four digits.
test('numbers that were stored long ago are found by their beginning, and only by enough of it', () => {
  const phone = '811223344';
  expect(['0811', '62811', '6281', '628'].map((query) => customerMatchesQuery({ phone }, query))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});
