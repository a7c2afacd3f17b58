/*
 * Checks that painting hours onto a week moves the borders between tariffs and leaves the other
 * hours alone. A table compares whole window lists for four strokes, including one past midnight
 * and one on the holiday row. A property test then applies random strokes one after another and
 * compares the tariff of each hour before and after.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { at } from '../clock/priceWindow.fixture.ts';
import { rentalClockInRange, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalPriceWindow } from '../types.ts';
import { type RentalBrush, rentalPaintWindows } from './paintWindows.ts';

const week = [at('10:00-17:00'), at('17:00-02:00', { name: 'Malam', price_per_hour: 50_000 })];
const [day, night] = week;
const closed = { name: 'Tutup', kind: 'closed', price_per_hour: 0 };
/**
 * Monday is bit 0, so Friday is 16, and 127 - FRIDAY is 111, the other six days.
 */
const FRIDAY = 1 << 4;

test.each<[string, number[], number, number, RentalBrush, unknown[]]>([
  [
    'the day lasts an hour longer',
    [0, 1, 2, 3, 4, 5, 6],
    1020,
    1080,
    { name: 'Siang' },
    [at('10:00-18:00'), { ...night, start_min: 1080 }],
  ],
  [
    'Friday is night from noon',
    [4],
    720,
    1020,
    { name: 'Malam' },
    [
      { ...day, days: 127 - FRIDAY },
      { ...day, end_min: 720, days: FRIDAY },
      { ...night, days: 127 - FRIDAY },
      { ...night, start_min: 720, days: FRIDAY },
    ],
  ],
  [
    'closed after midnight',
    [0, 1, 2, 3, 4, 5, 6],
    0,
    120,
    { closed: true },
    [day, { ...night, end_min: 0 }, at('00:00-02:00', closed)],
  ],
  [
    'nights on holidays',
    [7],
    600,
    120,
    { name: 'Malam' },
    [day, night, { ...night, start_min: 600, is_holiday: true }],
  ],
])('%s', (_, rows, from, to, brush, painted) => {
  expect(rentalPaintWindows(week, rows, from, to, brush).windows).toEqual(painted);
});

// A tariff brush needs a window of its name to copy, and the week has no Subuh. Closed time alone
// has a built-in model to fall back on.
test('an unknown tariff paints nothing', () => {
  expect(() => rentalPaintWindows(week, [0], 0, 60, { name: 'Subuh' })).toThrow('rental_config_invalid');
});

test('only the painted hours change', () => {
  // Whole hours only, so that one sample per hour in tariffs sees every border a stroke can make.
  const hour = fc.integer({ min: 0, max: 23 }).map((hours) => hours * 60);
  const row = fc.integer({ min: 0, max: 6 });
  const stroke = fc.tuple(fc.array(row, { minLength: 1 }), hour, hour, fc.constantFrom('Siang', 'Malam'));
  fc.assert(
    fc.property(fc.array(stroke, { minLength: 1, maxLength: 4 }), (strokes) => {
      let windows = week;
      for (const [rows, from, to, name] of strokes) {
        const before = tariffs(windows);
        // A tariff painted over entirely is gone, and its brush with it.
        if (!windows.some((window) => window.name === name)) continue;
        windows = rentalPaintWindows(windows, rows, from, to, { name }).windows;
        const expected = before.map((tariff, index) =>
          rows.includes(Math.floor(index / 24)) && rentalClockInRange(from, to, (index % 24) * 60)
            ? name
            : tariff,
        );
        expect(tariffs(windows)).toEqual(expected);
      }
    }),
    { numRuns: 50 },
  );
});

/** The tariff of every hour of the week. */
function tariffs(windows: readonly RentalPriceWindow[]): (string | undefined)[] {
  // Index 100 is row 4, Friday, at 04:00. Hours after midnight belong to the row their window
  // begins on: index 1 is Monday's 01:00 and falls in the 17:00-02:00 window with Monday's bit.
  return Array.from({ length: 7 * 24 }, (_, hour) => {
    const owner = windows.find(
      ({ days, start_min, end_min }) =>
        rentalDayInMask(days, Math.floor(hour / 24)) &&
        rentalClockInRange(start_min, end_min, (hour % 24) * 60),
    );
    return owner?.name;
  });
}
