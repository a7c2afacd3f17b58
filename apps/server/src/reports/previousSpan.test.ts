/*
 * Pins which earlier days `previousSpan` picks and when it cuts them at an hour. The table covers
 * week and month shifts for spans already over; the two tests after it force the month rule and
 * move the present moment across the end of a day.
 */
import { expect, test } from 'vitest';
import { previousSpan } from './previousSpan.ts';

const outlets = [{ utc_offset_min: 420 }] as never;

test.each([
  ['2026-12-23', '2026-12-23', '2026-12-16', '2026-12-16'],
  ['2026-12-01', '2026-12-07', '2026-11-24', '2026-11-30'],
  ['2026-11-24', '2026-12-23', '2026-10-25', '2026-11-23'],
  ['2026-12-01', '2026-12-23', '2026-11-01', '2026-11-23'],
  ['2026-02-01', '2026-02-28', '2026-01-01', '2026-01-31'],
  ['2026-03-01', '2026-03-30', '2026-02-01', '2026-02-28'],
])('%s to %s stands beside %s to %s', (from, to, earlierFrom, earlierTo) => {
  // By this moment all six spans are over, so an `until` in the answer would fail the comparison.
  const earlier = previousSpan({ outlets, from, to }, new Date('2027-01-01'));
  expect(earlier).toEqual({ outlets, from: earlierFrom, to: earlierTo });
});

test('the first days of a month stand beside those of the month before', () => {
  // Two days are too few to be taken for a month, hence the `true`.
  const span = { outlets, from: '2027-01-01', to: '2027-01-02' };
  expect(previousSpan(span, new Date('2027-01-05'), true)).toMatchObject({
    from: '2026-12-01',
    to: '2026-12-02',
  });
});

test('a day that isn’t over is set beside the same hours', () => {
  const span = { outlets, from: '2026-12-23', to: '2026-12-23' };
  // At 420 minutes ahead of UTC, 17:00Z is midnight: the 23rd is over and nothing is cut.
  const at = (now: string) => previousSpan(span, new Date(now)).until?.toISOString();
  expect(at('2026-12-23T07:00:00Z')).toBe('2026-12-16T07:00:00.000Z');
  expect(at('2026-12-23T17:00:00Z')).toBeUndefined();
});
