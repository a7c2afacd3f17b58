/*
 * Checks that the shortest positive option time replaces the item's own, with the earlier option
 * named on a tie, and that zero, undefined and null are passed over.
 */
import { expect, test } from 'vitest';
import { lineTurnaroundMinutes } from './lineTurnaround.ts';

test.each([
  [[120, 60, 60], { minutes: 60, byOption: 'option 1' }],
  [[2_880], { minutes: 2_880, byOption: 'option 0' }],
  [[0, undefined, null], { minutes: 1_440, byOption: null }],
])('options of %j minutes on an item of 1,440', (minutes, turnaround) => {
  const options = minutes.map((value, index) => ({ name: `option ${index}`, minutes: value }));
  expect(lineTurnaroundMinutes(1_440, options)).toEqual(turnaround);
});
