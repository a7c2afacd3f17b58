/*
 * Checks the due dates of recurring schedules, both listed over a range and asked for by number,
 * and which payouts settle them. Fixed examples cover month ends, replaced versions and schedules
 * that are refused; a property test then holds listing and numbering against each other for random
 * rhythms and starts.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import {
  type RecurringSchedule,
  recurringDueDates,
  recurringNthDate,
  recurringPayoutSettles,
  recurringPayoutWindow,
  recurringValid,
} from './recurring.ts';

/**
 * The base for the other two helpers as well, which override `freq` and leave a `day_of_month`
 * that their rhythm doesn't read.
 */
const monthly = (day_of_month: number, fields: Partial<RecurringSchedule> = {}): RecurringSchedule => {
  return { starts_on: '2026-01-01', effective_from: '2026-01-01', freq: 'monthly', day_of_month, ...fields };
};
/**
 * Without a weekday the schedule falls on Mondays: from Thursday 1 January 2026 the first date is
 * the 5th.
 */
const weekly = (weekday?: number) => monthly(1, { freq: 'weekly', weekday });
const every = (every_n_days: number) => monthly(1, { freq: 'every_n_days', every_n_days });

// Listing jumps close to the range before it steps. For every 45 days, 1 January 2031 is day 1826
// from the start: it begins at n = 40 (day 1800) and steps once to day 1845, 20 January.
describe('recurringDueDates', () => {
  test.each<[string, RecurringSchedule, string, string, string[]]>([
    [
      'short months use their last day',
      monthly(31),
      '2026-01-15',
      '2026-04-30',
      ['2026-01-31', '2026-02-28', '2026-03-31', '2026-04-30'],
    ],
    [
      'a month whose day is past by the start waits',
      monthly(5, { starts_on: '2026-01-06' }),
      '2026-01-01',
      '2026-02-28',
      ['2026-02-05'],
    ],
    [
      'the end date counts',
      monthly(1, { ends_on: '2026-02-01' }),
      '2026-01-02',
      '2026-12-31',
      ['2026-02-01'],
    ],
    ['weeks begin after the start', weekly(), '2026-01-01', '2026-01-12', ['2026-01-05', '2026-01-12']],
    ['intervals count from the start', every(14), '2026-01-20', '2026-02-12', ['2026-01-29', '2026-02-12']],
    ['years later', every(45), '2031-01-01', '2031-02-10', ['2031-01-20']],
    ['a range that ends before it begins', every(2), '2026-02-01', '2026-01-01', []],
    ['a range without a date', every(2), '2026-02-30', '2026-03-10', []],
  ])('%s', (_, schedule, from, to, dates) => {
    expect(recurringDueDates([schedule], from, to)).toEqual(dates);
  });

  test('each date comes from the version in force on it', () => {
    // Deliberately out of order, as the versions are sorted by `effective_from`. The one that
    // names 30 February is dropped, so day 28 rules until the end of February and day 1 from
    // March.
    const versions = [
      monthly(1, { effective_from: '2026-03-01' }),
      monthly(28),
      monthly(2, { effective_from: '2026-02-30' }),
    ];
    expect(recurringDueDates(versions, '2026-02-01', '2026-04-30')).toEqual([
      '2026-02-28',
      '2026-03-01',
      '2026-04-01',
    ]);
  });
});

test.each<[string, Partial<RecurringSchedule>]>([
  ['an end before the start', { ends_on: '2025-12-31' }],
  ['a start that doesn’t exist', { starts_on: '2026-02-30' }],
  ['day 32', { day_of_month: 32 }],
  ['a day written as text', { day_of_month: '5' as unknown as number }],
  ['every day', { freq: 'every_n_days', every_n_days: 1 }],
  ['every 91 days', { freq: 'every_n_days', every_n_days: 91 }],
  ['weekday 7', { freq: 'weekly', weekday: 7 }],
  ['an unknown rhythm', { freq: 'yearly' }],
])('%s makes no schedule', (_, fields) => {
  const schedule = monthly(1, fields);
  expect(recurringValid(schedule)).toBe(false);
  // A refused schedule yields no dates rather than an error.
  expect(recurringDueDates([schedule], '2026-01-01', '2026-12-31')).toEqual([]);
  expect(recurringNthDate(schedule, 1)).toBe('');
});

test.each([
  [monthly(31, { ends_on: '2026-01-31' }), 2, '2026-02-28'],
  [every(90), 41, '2035-11-10'],
  [every(90), 0, ''],
  [monthly(1), 1e9, ''],
])('%o: date %i is %s', (schedule, n, date) => {
  // Numbering ignores `ends_on`, so a second date follows an end on 31 January. Number 41 lies 40
  // steps after the start, 3600 days for every 90. A number too far for a four-digit year gives
  // the empty text.
  expect(recurringNthDate(schedule, n)).toBe(date);
});

test('the dates of a schedule only grow, and listing finds the same ones', () => {
  const schedule = fc.oneof(
    fc.integer({ min: 1, max: 31 }).map((day) => monthly(day)),
    fc.integer({ min: 0, max: 6 }).map(weekly),
    fc.integer({ min: 2, max: 90 }).map(every),
  );
  const start = fc.date({ min: new Date('1999-01-01'), max: new Date('2040-01-01'), noInvalidDate: true });
  fc.assert(
    fc.property(schedule, start, fc.integer({ min: 1, max: 60 }), (rhythm, date, from) => {
      // In force no later than the earliest possible start, so the version never cuts off dates
      // that numbering finds.
      const starting = {
        ...rhythm,
        starts_on: date.toISOString().slice(0, 10),
        effective_from: '1999-01-01',
      };
      const dates = [0, 1, 2].map((more) => recurringNthDate(starting, from + more));
      // Removing duplicates and sorting changes nothing only if the dates strictly grow;
      // four-digit years let text order stand for time order.
      expect(dates).toEqual([...new Set(dates)].sort());
      // Both ends of the range count, and exactly the three dates must come back: none skipped
      // between them, none added.
      expect(recurringDueDates([starting], dates[0] ?? '', dates[2] ?? '')).toEqual(dates);
    }),
  );
});

test('a payout may come a week early', () => {
  // Seven days early is the limit, 3 March for 10 March; there is no limit on paying late.
  expect(recurringPayoutSettles('2026-03-10', '2026-03-03')).toBe(true);
  expect(recurringPayoutSettles('2026-03-10', '2026-03-02')).toBe(false);
  expect(recurringPayoutSettles('2026-03-10', 'soon')).toBe(false);
  expect(recurringPayoutWindow('2026-03-10', '2026-03-31')).toEqual({ from: '2026-03-03', to: '2026-03-31' });
  expect(recurringPayoutWindow('', '2026-03-31')).toEqual({ from: '', to: '2026-03-31' });
});
