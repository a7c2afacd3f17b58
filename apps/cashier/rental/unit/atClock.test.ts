/*
 * Checks which second four typed digits stand for, given a reference time and a range.
 */
import { expect, test } from 'vitest';
import { atClock } from './atClock';

const wib = (time: string) => Date.parse(`2026-12-${time}:00+07:00`) / 1000;

test.each([
  ['the same day', '1230', '24T12:30'],
  ['the evening before, since it lies nearer', '2250', '23T22:50'],
  ['a time that hasn’t come', '1510', null],
  ['before the last guests had left', '1900', null],
  ['no time of day', '2460', null],
  ['not typed to its end', '123', null],
])('%s', (_, digits, time) => {
  // From 02:00, 22:50 lies 3 h 10 min back. 19:00 and 15:10 miss the range on either day.
  const about = {
    at: wib('24T02:00'),
    range: [wib('23T21:00'), wib('24T14:00')],
    utcOffsetMin: 420,
  } as const;
  expect(atClock(digits, about)).toBe(time && wib(time));
});
