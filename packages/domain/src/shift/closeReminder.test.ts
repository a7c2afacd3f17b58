import { expect, test } from 'vitest';
import { closeReminderDue, remindsToClose } from './closeReminder.ts';

// Opened at 08.00 in Jakarta, which is 10.00 in Jayapura.
const OPENED = '2026-12-23T01:00:00Z';

test.each([
  ['before closing time', '22:00', 420, '2026-12-23T14:30:00Z', false],
  ['after it', '22:00', 420, '2026-12-23T15:00:00Z', true],
  ['by the clock of the outlet, two hours ahead', '22:00', 540, '2026-12-23T13:00:00Z', true],
  ['closing past midnight', '01:00', 420, '2026-12-23T17:59:00Z', false],
  ['and then', '01:00', 420, '2026-12-23T18:01:00Z', true],
  ['no time of day', '24:00', 420, '2026-12-24T15:00:00Z', false],
  ['around the clock', '08:00', 420, '2026-12-24T15:00:00Z', false],
  ['no closing time', null, 420, '2026-12-24T15:00:00Z', false],
])('%s: %s', (_case, closes_at, utc_offset_min, now, due) => {
  expect(
    closeReminderDue({ opens_at: '08:00', closes_at, utc_offset_min }, OPENED, Date.parse(now), null),
  ).toBe(due);
});

test('not while people still play', () => {
  const rental_hours = [{ weekday: 3, open_min: 600, close_min: 120, closed: false }];
  const hall = { opens_at: '08:00', closes_at: '22:00', utc_offset_min: 420, rental_hours };
  expect(closeReminderDue(hall, OPENED, Date.parse('2026-12-23T16:00:00Z'), null)).toBe(false);
  expect(closeReminderDue(hall, OPENED, Date.parse('2026-12-23T19:00:00Z'), null)).toBe(true);
});

test('soon after the last guests have paid', () => {
  const cafe = { opens_at: '10:00', closes_at: '00:00', day_end_cutoff_time: '02:00', utc_offset_min: 420 };
  const paid = Date.parse('2026-12-23T17:39:00Z');
  const due = (now: string, worked: number | null = paid) =>
    closeReminderDue(cafe, '2026-12-23T17:35:00Z', Date.parse(now), worked);
  expect([due('2026-12-23T17:40:00Z'), due('2026-12-23T18:05:00Z')]).toEqual([false, true]);
  // Nobody has paid: it is tomorrow's shift.
  expect(due('2026-12-23T18:05:00Z', null)).toBe(false);
});

test.each([
  ['in the evening', '2026-12-23T15:30:00Z', true],
  ['at night, when guests may hold it open', '2026-12-23T19:30:00Z', true],
  ['not the next noon, when the server has ended it', '2026-12-24T05:00:00Z', false],
])('reminds %s', (_case, now, reminds) => {
  const outlet = { opens_at: '08:00', closes_at: '22:00', utc_offset_min: 420 };
  expect(remindsToClose(outlet, OPENED, Date.parse(now), null)).toBe(reminds);
});
