/*
 * Checks how an outlet's cutoff and UTC offset turn a moment into a business day and back, and how
 * days are counted.
 */
import { expect, test } from 'vitest';
import { addDays, businessDayStart, businessToday, daysBetween, outletClock } from './businessDay.ts';

// Text after the time is ignored, an unreadable cutoff counts as 0, and an offset given as text
// gives way to the timezone or 420.
test.each([
  [undefined, 0, 420],
  [{ day_end_cutoff_time: '4:00', utc_offset_min: 480 }, 14_400, 480],
  [{ day_end_cutoff_time: '04:30:15', utc_offset_min: 0 }, 16_215, 0],
  [{ day_end_cutoff_time: '04:00 WIB', timezone: 'Asia/Jayapura' }, 14_400, 540],
  [{ day_end_cutoff_time: 'pagi', utc_offset_min: '480' as never }, 0, 420],
])('reads the clock of %j', (outlet, cutoffSeconds, utcOffsetMin) => {
  expect(outletClock(outlet)).toEqual({ cutoffSeconds, utcOffsetMin });
});

// 20:30 UTC is 03:30 on 2 May at UTC+7; less the four-hour cutoff it reads 23:30 on 1 May.
test.each([
  ['2024-05-01T16:59:59.999Z', 0, '2024-05-01'],
  ['2024-05-01T17:00:00.000Z', 0, '2024-05-02'],
  ['2024-05-01T20:30:00.000Z', 14_400, '2024-05-01'],
  ['2024-05-01T21:00:00.000Z', 14_400, '2024-05-02'],
])('counts %s with a cutoff of %i s to %s', (at, cutoffSeconds, day) => {
  const clock = { cutoffSeconds, utcOffsetMin: 420 };
  expect(businessToday(new Date(at), clock)).toBe(day);
  const start = businessDayStart(day, clock);
  expect(businessToday(start, clock)).toBe(day);
  // Days meet without a gap: the millisecond before the start is still the previous day.
  expect(businessToday(start.getTime() - 1, clock)).toBe(addDays(day, -1));
});

test('counts days over the ends of months and years', () => {
  expect(addDays('2024-03-01', -1)).toBe('2024-02-29');
  expect(addDays('2024-12-31', 1)).toBe('2025-01-01');
  expect(daysBetween('2024-02-28', '2024-03-01')).toBe(3);
  expect(daysBetween('2024-02-28', '2024-02-28')).toBe(1);
});
