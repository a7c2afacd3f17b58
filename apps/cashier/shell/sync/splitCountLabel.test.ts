/*
 * Checks that a label is cut around its count, and that the dot and spaces beside the count go
 * with it as no-break spaces.
 */
import { expect, test } from 'vitest';
import { COUNT_MARK, splitCountLabel } from './splitCountLabel';

test.each([
  [`Offline · ${COUNT_MARK} menunggu`, 'Offline', '\u00a0·\u00a012\u00a0', 'menunggu'],
  [`${COUNT_MARK} ditolak`, '', '12\u00a0', 'ditolak'],
  ['Tersinkron', 'Tersinkron', '', ''],
])('splits %j', (label, before, count, after) => {
  const split = splitCountLabel(label);
  expect([split.before, split.count('12'), split.after]).toEqual([before, count, after]);
});
