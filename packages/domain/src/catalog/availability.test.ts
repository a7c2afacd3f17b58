/*
 * Checks when an item may be sold and when it is next on offer. The cases mix two clocks:
 * schedules and periods are tested with UTC instants, windows with dates built in the device's own
 * time zone, so the results hold wherever the tests run.
 */
import { expect, test } from 'vitest';
import { isAvailableNow, isTempOutActive, type SellingTimes } from './availability.ts';
import { nextOffered } from './offered.ts';

/**
 * Day 0 is Monday and slot 0 starts at 07:00, so `[4, 0]` is Friday from 07:00 to 09:00. Midnight
 * UTC opens that slot, seven hours ahead by default; at 540 minutes ahead, 22:30 UTC is already
 * 07:30.
 */
const days = (...cells: [day: number, slot: number][]) =>
  Array.from({ length: 7 }, (_, day) =>
    Array.from({ length: 8 }, (_, slot) => cells.some(([d, s]) => d === day && s === slot)),
  );
/**
 * Counts days from Sunday, so Friday is 5 here but 4 in `days`.
 */
const window = (day_of_week: number, starts_at: string, ends_at: string) => ({
  availability_windows: [{ day_of_week, starts_at, ends_at }],
});

/**
 * The first period can't be parsed and is dropped, leaving the second to decide. Its midnights at
 * +08:00 are 16:00 UTC on the day before.
 */
const lebaran = {
  availability_periods: [
    { starts_at: 'besok', ends_at: 'lusa' },
    { starts_at: '2027-03-20T00:00:00+08:00', ends_at: '2027-03-26T00:00:00+08:00' },
  ],
};

// 1 January 2027 is a Friday.
test.each<[string, SellingTimes, Date, boolean, number?]>([
  ['before the first slot', { availability_schedule: days([4, 0]) }, new Date('2026-12-31T23:59Z'), false],
  ['in the first slot', { availability_schedule: days([4, 0]) }, new Date('2027-01-01T00:00Z'), true],
  ['in the last slot', { availability_schedule: days([4, 7]) }, new Date('2027-01-01T15:59Z'), true],
  ['after the last slot', { availability_schedule: days([4, 7]) }, new Date('2027-01-01T16:00Z'), false],
  [
    'by the clock of Papua',
    { availability_schedule: days([4, 0]) },
    new Date('2026-12-31T22:30Z'),
    true,
    540,
  ],
  ['late in a window past midnight', window(5, '22:00', '02:00'), new Date(2027, 0, 1, 23, 30), true],
  ['early on the same weekday', window(5, '22:00', '02:00'), new Date(2027, 0, 1, 1), true],
  ['early on the next one', window(5, '22:00', '02:00'), new Date(2027, 0, 2, 1), false],
  ['in a window without length', window(5, '10:00', '10:00'), new Date(2027, 0, 1, 10), false],
  ['in a window that nobody can read', window(5, 'pagi', '10:00'), new Date(2027, 0, 1, 9), false],
  ['before its dates', lebaran, new Date('2027-03-19T15:59Z'), false],
  ['from midnight on Bali on', lebaran, new Date('2027-03-19T16:00Z'), true],
  ['after its last day', lebaran, new Date('2027-03-25T16:00Z'), false],
  ['archived', { archived_at: '2026-01-01T00:00:00.000Z' }, new Date(2027, 0, 1), false],
])('%s', (_, item, now, expected, utcOffsetMin) => {
  // An offset left undefined falls back to the default of the schedule check.
  expect(isAvailableNow(item, now, { utcOffsetMin })).toBe(expected);
});

test('a sold-out mark ends by itself, and a broken one never holds', () => {
  const item = { temp_out_until: '2027-01-01T10:00:00.000Z' };
  const at = (time: string) => isAvailableNow(item, new Date(time));
  // The mark has ended at the very minute it names.
  expect([at('2027-01-01T09:59Z'), at('2027-01-01T10:00Z')]).toEqual([false, true]);
  expect(isAvailableNow(item, new Date('2027-01-01T09:59Z'), { ignoreTempOut: true })).toBe(true);
  // An unreadable date parses to NaN, and no comparison with NaN is true.
  expect(isTempOutActive('besok')).toBe(false);
});

// 02:05 UTC is 09:05 on the schedule's clock, just after slot 0. Slot 2 follows at 11:00, which is
// 04:00 UTC; with slot 0 alone the wait is a week.
test.each<[string, SellingTimes, string, string | undefined]>([
  [
    'after a gap in its day',
    { availability_schedule: days([4, 0], [4, 2]) },
    '2027-01-01T02:05Z',
    '2027-01-01T04:00Z',
  ],
  ['on its next day', { availability_schedule: days([4, 0]) }, '2027-01-01T02:05Z', '2027-01-08T00:00Z'],
  ['for the holidays', lebaran, '2027-01-01T02:05Z', '2027-03-19T16:00Z'],
  ['never again', lebaran, '2027-04-01T02:05Z', undefined],
])('whoever asks hears when something is sold next: %s', (_, item, now, next) => {
  // An undefined `next` is passed on unparsed, to match a missing result.
  expect(nextOffered(item, new Date(now), {})?.getTime()).toBe(next && Date.parse(next));
});
