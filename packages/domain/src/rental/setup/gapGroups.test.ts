/*
 * Checks that missing prices are grouped by the tariff that went before them, and that painting
 * each group with its tariff closes all the gaps.
 */
import { expect, test } from 'vitest';
import { rentalPriceGaps } from '../clock/priceGaps.ts';
import { at, openHours } from '../clock/priceWindow.fixture.ts';
import { rentalGapGroups } from './gapGroups.ts';
import { rentalPaintWindows } from './paintWindows.ts';

const week = [
  at('10:00-17:00', { name: 'Siang', days: 31 }),
  at('17:00-02:00', { name: 'Malam', days: 31 }),
  at('10:00-02:00', { name: 'Akhir pekan', days: 96 }),
];

test('an hour that the outlet closes later belongs to the tariff that each evening ends with', () => {
  // The weekend comes first because Monday's gap from 02:00 to 03:00 belongs to Sunday night, row
  // 6.
  expect(rentalGapGroups(week, openHours('10:00-03:00'), 0)).toEqual([
    { rows: [5, 6], fromMin: 120, toMin: 180, tariff: 'Akhir pekan' },
    { rows: [0, 1, 2, 3, 4], fromMin: 120, toMin: 180, tariff: 'Malam' },
  ]);
});

test.each([
  ['start_day', '10:00-03:00'],
  ['calendar_day', '10:00-03:00'],
  ['start_day', '08:00-02:00'],
  ['start_day', '00:00-00:00'],
])('filling the groups leaves no gap: %s, open %s', (mode, open) => {
  const hours = openHours(open);
  // Each group is painted onto the result of the last; a gap up to 1440 ends at minute 0.
  const filled = rentalGapGroups(week, hours, 0, mode).reduce(
    (windows, { rows, fromMin, toMin, tariff }) =>
      rentalPaintWindows(windows, rows, fromMin, toMin % 1440, { name: tariff! }).windows,
    week,
  );
  expect(rentalPriceGaps(filled, hours, 0, mode)).toEqual([]);
});
