/*
 * Tests the fitting of price windows to opening hours in two ways. A table of named cases compares
 * exact results, including holidays and nights past midnight. A property test then draws random
 * windows, hours and day cutoffs and checks the rule behind them all: a minute has a price exactly
 * when it has to have one.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { rentalPriceGaps, rentalRequiredCoverage } from '../clock/priceGaps.ts';
import { aPriceWindow, at, openHours } from '../clock/priceWindow.fixture.ts';
import { rentalClockInRange, rentalDayInMask } from '../clock/rentalClock.ts';
import type { RentalPriceWindow } from '../types.ts';
import { rentalFitWindows } from './fitWindows.ts';

const day = at('10:00-17:00');
const night = at('17:00-02:00', { name: 'Malam' });
const holiday = (range: string) => at(range, { name: 'Libur', is_holiday: true });
/**
 * Only Friday, the fifth day, closes at 02:00; its bit in a days mask is 16, so the other days are
 * 127 - 16.
 */
const fridayLate = openHours(...Array(4).fill('10:00-22:00'), '10:00-02:00', ...Array(2).fill('10:00-22:00'));

// Each row holds a title, the windows given, the opening hours and the windows expected, in that
// order.
test.each<[string, RentalPriceWindow[], ReturnType<typeof openHours>, RentalPriceWindow[]]>([
  ['a window grows to the opening hours', [at('12:00-24:00')], openHours('10:00-02:00'), [at('10:00-02:00')]],
  ['windows that fit stay', [day, night], openHours('10:00-02:00'), [day, night]],
  ['a window that is never open goes', [day, night], openHours('10:00-16:00'), [at('10:00-16:00')]],
  [
    'a late night splits off',
    [at('10:00-24:00')],
    fridayLate,
    [at('10:00-22:00', { days: 127 - 16 }), at('10:00-02:00', { days: 16 })],
  ],
  [
    'a day without a price of its own takes the first',
    [at('10:00-22:00', { days: 1 })],
    openHours('10:00-22:00'),
    [at('10:00-22:00')],
  ],
  ['always open', [at('08:00-20:00')], openHours('00:00-00:00'), [at('08:00-08:00')]],
  ['never open', [day], openHours('', '', '', '', '', '', ''), [day]],
  [
    'a holiday lasts while any weekday is open',
    [holiday('00:00-00:00')],
    fridayLate,
    [holiday('10:00-02:00')],
  ],
  [
    'a holiday’s evening stays an evening',
    [holiday('18:00-24:00')],
    openHours('10:00-02:00'),
    [holiday('18:00-00:00')],
  ],
  [
    'a holiday closes as late as any other night',
    [day, night, holiday('10:00-02:00')],
    openHours('09:00-03:00'),
    [at('09:00-17:00'), at('17:00-03:00', { name: 'Malam' }), holiday('09:00-03:00')],
  ],
  [
    'a holiday moves along to hours that had no price',
    [at('10:00-22:00'), holiday('10:00-22:00')],
    openHours('22:00-04:00'),
    [at('22:00-04:00'), holiday('22:00-04:00')],
  ],
  [
    'a holiday’s morning doesn’t move to the night',
    [at('10:00-22:00'), holiday('10:00-17:00')],
    openHours('22:00-04:00'),
    [at('22:00-04:00')],
  ],
])('%s', (_, windows, hours, fitted) => {
  expect(rentalFitWindows(windows, hours)).toEqual(fitted);
});

test('fitted windows price the opening hours, all of them and nothing else', () => {
  // Whole hours make shared edges and equal starts and ends frequent, which is where the edge
  // cases lie.
  const hour = fc.integer({ min: 0, max: 23 }).map((hours) => hours * 60);
  // A mask of 0 is allowed: such a window holds on no day, yet its tariff can still fill open time
  // that has none.
  const windows = fc
    .record({ start_min: hour, end_min: hour, days: fc.integer({ min: 0, max: 127 }) })
    .map((fields) => aPriceWindow(fields));
  // Weeks without an open day are left out, because rentalFitWindows then returns the windows
  // unchanged, even though they price closed hours.
  const hours = fc
    .array(fc.record({ open_min: hour, close_min: hour, closed: fc.boolean() }), {
      minLength: 7,
      maxLength: 7,
    })
    .filter((days) => days.some(({ closed }) => !closed))
    .map((days) => days.map((row, index) => ({ weekday: index + 1, ...row })));
  // At least one window is needed, since without a tariff there is nothing to fill the open hours
  // with.
  fc.assert(
    fc.property(fc.array(windows, { minLength: 1, maxLength: 4 }), hours, hour, (given, days, cutoff) => {
      const fitted = rentalFitWindows(given, days, cutoff);
      // Rebuilds a map of priced minutes for each weekday, in the same shape as the coverage it is
      // compared with.
      const priced = rentalRequiredCoverage(days, cutoff).map((row, weekday) =>
        row.map((_, minute) =>
          fitted.some(
            (window) =>
              rentalDayInMask(window.days, weekday) &&
              rentalClockInRange(window.start_min, window.end_min, minute),
          ),
        ),
      );
      // Equality works both ways: it fails on an open minute without a price and on a closed one
      // with a price.
      expect(priced).toEqual(rentalRequiredCoverage(days, cutoff));
      expect(rentalPriceGaps(fitted, days, cutoff)).toEqual([]);
    }),
    { numRuns: 50 },
  );
});
