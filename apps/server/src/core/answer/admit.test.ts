import { expect, test } from 'vitest';
import { lineOf } from './admit.ts';

test.each([
  ['10.0.0.9', '10.0.0.9'],
  ['::ffff:10.0.0.9', '::ffff:10.0.0.9'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:2::/64'],
  ['2001:db8:1:2::9', '2001:db8:1:2::/64'],
  ['2001:db8::9', '2001:db8:0:0::/64'],
])('tries from %s count for %s', (address, line) => {
  expect(lineOf(address)).toBe(line);
});
