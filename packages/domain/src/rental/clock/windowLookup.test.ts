/*
 * Checks which price window is in force at an instant, given when the session began and how
 * midnight is treated. A lookup is made from the snapshot, mode and start, then asked about a
 * later time. The `fallback` flag tells whether a priced window held the minute or the nearest one
 * stood in.
 */
import { expect, test } from 'vitest';
import { aSnapshot, aWindow, wib } from '../session.fixture.ts';
import { rentalWindowLookup } from './windowLookup.ts';

/**
 * Mask 31 is Monday to Friday and 96 the weekend. The cut-off of 120 keeps a start at 01:00 on
 * Saturday with Friday, hence "Malam". On the holiday "Libur" ends at 20:00, so 21:00 falls
 * through to Monday's "Malam".
 */
const snapshot = aSnapshot({
  dayCutoffMin: 120,
  holidays: ['2026-08-17'],
  windows: [
    aWindow('Siang', 30_000, 10, 18, { days: 31 }),
    aWindow('Malam', 40_000, 18, 2, { days: 31 }),
    aWindow('Akhir pekan', 50_000, 10, 2, { days: 96 }),
    aWindow('Libur', 60_000, 10, 20, { isHoliday: true }),
    aWindow('Malam libur', 55_000, 18, 2, { isHolidayEve: true }),
  ],
});

// 6 March 2026 is a Friday, 17 August a Monday.
test.each([
  ['start_day', '2026-03-06 17:00', '2026-03-06 17:59', 'Siang'],
  ['start_day', '2026-03-06 17:00', '2026-03-06 18:00', 'Malam'],
  ['start_day', '2026-03-06 23:00', '2026-03-07 01:00', 'Malam'],
  ['calendar_day', '2026-03-06 23:00', '2026-03-07 01:00', 'Akhir pekan'],
  ['start_day', '2026-03-07 01:00', '2026-03-07 01:30', 'Malam'],
  ['start_day', '2026-08-17 11:00', '2026-08-17 12:00', 'Libur'],
  ['start_day', '2026-08-17 11:00', '2026-08-17 21:00', 'Malam'],
  ['start_day', '2026-08-16 11:00', '2026-08-16 12:00', 'Akhir pekan'],
  ['start_day', '2026-08-16 11:00', '2026-08-17 01:00', 'Malam libur'],
])('%s: a session since %s pays at %s by "%s"', (mode, start, at, windowName) => {
  const lookup = rentalWindowLookup(snapshot, mode, wib(start));
  expect(lookup(wib(at))).toMatchObject({ windowName, fallback: false });
});

test.each([
  ['before opening, the morning’s price', '2026-03-06 09:30', 'Siang'],
  ['past closing, the evening’s', '2026-03-07 02:30', 'Malam'],
])('%s', (_, at, windowName) => {
  const lookup = rentalWindowLookup(snapshot, 'start_day', wib('2026-03-06 09:00'));
  // At 09:30 "Siang" is 30 minutes off and "Malam" 451; at 02:30 "Malam" is 31 past its last
  // minute.
  expect(lookup(wib(at))).toMatchObject({ windowName, fallback: true });
});

test('time marked as closed is charged like the time around it', () => {
  // The first window to hold a minute wins, so "Tutup" must stand before "Siang" to take 12:30.
  const windows = [aWindow('Tutup', 0, 12, 13, { kind: 'closed' }), aWindow('Siang', 30_000, 10, 18)];
  const lookup = rentalWindowLookup({ ...snapshot, windows }, 'start_day', wib('2026-03-06 11:00'));
  expect(lookup(wib('2026-03-06 12:30'))).toMatchObject({ pricePerHour: 30_000, fallback: true });
});

test('a class without prices costs nothing', () => {
  const lookup = rentalWindowLookup({ ...snapshot, windows: [] }, 'start_day', 0);
  expect(lookup(0)).toEqual({ windowName: '', pricePerHour: 0, memberPricePerHour: null, fallback: true });
});
