/*
 * Checks that days and hours at an outlet become timestamps with its offset, and that reading
 * these back gives the same days. A period's end is exclusive, so one that ends at midnight on 26
 * March has 25 March as its last day.
 */
import { expect, test } from 'vitest';
import { daysOfPeriod, periodOfDays } from './periodDays.ts';

test.each([
  [420, 0, 1440, '2026-03-20T00:00:00+07:00', '2026-03-26T00:00:00+07:00'],
  [480, 0, 1440, '2026-03-20T00:00:00+08:00', '2026-03-26T00:00:00+08:00'],
  [-210, 0, 1440, '2026-03-20T00:00:00-03:30', '2026-03-26T00:00:00-03:30'],
  [480, 17 * 60 + 30, 21 * 60, '2026-03-20T17:30:00+08:00', '2026-03-25T21:00:00+08:00'],
])(
  '20 to 25 March, %i minutes ahead of UTC, from minute %i to minute %i',
  (offset, from, until, starts_at, ends_at) => {
    const days = { first: '2026-03-20', last: '2026-03-25', from, until };
    expect(periodOfDays(days, offset)).toEqual({ starts_at, ends_at });
    expect(daysOfPeriod({ starts_at, ends_at }, offset)).toEqual(days);
  },
);

test('a whole day ends with the business day, and reads as that day', () => {
  const days = { first: '2026-12-31', last: '2026-12-31', from: 0, until: 1440 };
  const party = { starts_at: '2026-12-31T04:00:00+07:00', ends_at: '2027-01-01T04:00:00+07:00' };
  expect(periodOfDays(days, 420, 240)).toEqual(party);
  expect(daysOfPeriod(party, 420, 240)).toEqual(days);
  // As it was kept before, and with hours of its own.
  const [before, hours] = [days, { ...days, from: 1080, until: 1320 }];
  // Written without a cutoff, it runs from midnight to midnight. Moved back by 240 minutes it is
  // no whole day, so the plain reading applies.
  expect(daysOfPeriod(periodOfDays(before, 420), 420, 240)).toEqual(before);
  // Hours of its own are never moved by the cutoff: 18:00 to 22:00 stays so.
  expect(daysOfPeriod(periodOfDays(hours, 420, 240), 420, 240)).toEqual(hours);
});

test('a period that nobody can read has no days', () => {
  expect(daysOfPeriod({ starts_at: 'abc', ends_at: 'x' }, 420)).toBeNull();
});
