import { expect, test } from 'vitest';
import { stepHHmm } from './stepHHmm';

test.each([
  ['23:30', 60, '00:30'],
  ['00:15', -30, '23:45'],
  ['8:05:00', 30, '08:35'],
  ['', 30, '00:30'],
  ['25:00', 15, '00:15'],
])('%j and %d minutes', (time, minutes, expected) => {
  expect(stepHHmm(time, minutes)).toBe(expected);
});
