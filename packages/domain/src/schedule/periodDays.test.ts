import { expect, test } from 'vitest';
import { daysOfPeriod, periodOfDays } from './periodDays.ts';

test.each([
  [420, '2026-03-20T00:00:00+07:00', '2026-03-26T00:00:00+07:00'],
  [480, '2026-03-20T00:00:00+08:00', '2026-03-26T00:00:00+08:00'],
  [-210, '2026-03-20T00:00:00-03:30', '2026-03-26T00:00:00-03:30'],
])(
  '20 to 25 March holds from midnight to midnight, %i minutes ahead of UTC',
  (offset, starts_at, ends_at) => {
    expect(periodOfDays('2026-03-20', '2026-03-25', offset)).toEqual({ starts_at, ends_at });
    expect(daysOfPeriod({ starts_at, ends_at }, offset)).toEqual({ first: '2026-03-20', last: '2026-03-25' });
  },
);

test('a period that nobody can read has no days', () => {
  expect(daysOfPeriod({ starts_at: 'abc', ends_at: 'x' }, 420)).toBeNull();
});
