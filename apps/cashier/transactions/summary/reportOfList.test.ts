/*
 * Checks which days the report covers for each list period, with today fixed at 2026-12-24.
 */
import { expect, test } from 'vitest';
import { periodOfList } from './reportOfList';

// Only an earlier shift day makes a custom range; other lists ignore it. Today counts, so 7 days
// start on the 18th.
test.each([
  ['shift', '2026-12-23', 'custom', '2026-12-23', '2026-12-24'],
  ['shift', '2026-12-24', 'today', '2026-12-24', '2026-12-24'],
  ['shift', null, 'today', '2026-12-24', '2026-12-24'],
  ['yesterday', null, 'yesterday', '2026-12-23', '2026-12-23'],
  ['7d', '2026-12-23', '7', '2026-12-18', '2026-12-24'],
  ['30d', null, '30', '2026-11-25', '2026-12-24'],
] as const)('the report on the list "%s" with a shift of %s', (list, shiftDay, preset, from, to) => {
  expect(periodOfList(list, '2026-12-24', shiftDay)).toEqual({ preset, from, to });
});
