/*
 * Checks when taps on the version add up to seven, and that the password must match exactly.
 */
import { expect, test } from 'vitest';
import { passwordAccepts, registerVersionTap } from './versionTaps';

/**
 * Long enough ago that a first tap at 0 starts a new count.
 */
const start = { count: 0, last: -10_000 };
/**
 * Takes the milliseconds between taps and reports on the last one only.
 */
const taps = (gaps: number[]) => {
  let now = 0;
  let result = { state: start, fired: false };
  for (const gap of gaps) {
    now += gap;
    result = registerVersionTap(result.state, now, true);
  }
  return [result.state.count, result.fired];
};

// A gap of 2000 still counts, 2001 starts over. The seventh resets the count, so an eighth makes
// 1.
test.each([
  ['seven quick ones', [0, 2000, 2000, 2000, 2000, 2000, 2000], [0, true]],
  ['six', [0, 1, 1, 1, 1, 1], [6, false]],
  ['a pause before the seventh', [0, 1, 1, 1, 1, 1, 2001], [1, false]],
  ['an eighth', [0, 1, 1, 1, 1, 1, 1, 1], [1, false]],
  ['a clock that was set back', [0, 1, 1, 1, 1, 1, -60_000], [0, true]],
])('taps on the version: %s', (_name, gaps, result) => expect(taps(gaps)).toEqual(result));

test('a tap that doesn’t count leaves no trace', () => {
  expect(registerVersionTap(start, 5, false)).toEqual({ state: start, fired: false });
});

test.each([
  ['aB3', 'aB3', true],
  ['ab3', 'aB3', false],
  ['aB3 ', 'aB3', false],
  ['', null, false],
])('the password “%s” for %s', (typed, expected, isRight) => {
  expect(passwordAccepts(typed, expected)).toBe(isRight);
});
