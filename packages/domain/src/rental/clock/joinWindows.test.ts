/*
 * Checks the joining of price windows, first in pairs and then in groups. The tables fix which
 * hours meet and what keeps two windows apart. The property at the end compares the priced hours
 * of a week before and after grouping, with and without joining across days.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { RentalPriceWindow } from '../types.ts';
import { rentalGroupWindows, rentalJoinWindows } from './joinWindows.ts';
import { aPriceWindow, at } from './priceWindow.fixture.ts';
import { rentalClockInRange, rentalDayInMask } from './rentalClock.ts';

// The order given doesn't matter: in the second row the later window comes first. In the last row
// 7 and 19 hours make 26, more than a day, so the result is the whole day, written as 0 to 0.
test.each([
  ['10:00-17:00', '17:00-24:00', '10:00-24:00'],
  ['17:00-02:00', '10:00-17:00', '10:00-02:00'],
  ['12:00-24:00', '00:00-08:00', '12:00-08:00'],
  ['00:00-12:00', '12:00-24:00', '00:00-00:00'],
  // The second runs past midnight and on over the first.
  ['10:00-17:00', '17:00-12:00', '00:00-00:00'],
])('%s and %s are %s', (a, b, joined) => {
  expect(rentalJoinWindows(at(a), at(b))).toEqual(at(joined));
});

test.each<[string, RentalPriceWindow]>([
  ['a pause between them', at('18:00-22:00')],
  ['another name', at('17:00-22:00', { name: 'Malam' })],
  ['another member price', at('17:00-22:00', { member_price_per_hour: 35_000 })],
  ['a price typed by hand', at('17:00-22:00', { price_manual: true })],
  ['other days', at('17:00-22:00', { days: 96 })],
  ['a whole day', at('17:00-17:00')],
])('%s keeps windows apart', (_, other) => {
  // Joining across days is switched on here, so that a null can't be put down to the option being
  // off.
  expect(rentalJoinWindows(at('10:00-17:00'), other, { days: true })).toBeNull();
});

test('the same hours of other weekdays join only when asked to', () => {
  // Bit 0 is Monday: 31 is Monday to Friday, 96 the weekend, and together they make 127.
  const [week, weekend] = [at('10:00-17:00', { days: 31 }), at('10:00-17:00', { days: 96 })];
  expect(rentalJoinWindows(week, weekend)).toBeNull();
  expect(rentalJoinWindows(week, weekend, { days: true })).toEqual(at('10:00-17:00'));
  // 48 is Friday and Saturday, and Friday is also in 31, so the days overlap and can't be joined.
  expect(rentalJoinWindows(week, at('10:00-17:00', { days: 48 }), { days: true })).toBeNull();
});

test('a group knows its members, and a caller can keep windows apart', () => {
  const windows = [at('10:00-12:00'), at('10:00-12:00', { name: 'Malam' }), at('12:00-14:00')];
  expect(rentalGroupWindows(windows)).toEqual([
    { window: at('10:00-14:00'), members: [0, 2] },
    { window: windows[1], members: [1] },
  ]);
  expect(rentalGroupWindows(windows, { mayJoin: () => false })).toHaveLength(3);
});

test('joined windows price exactly the minutes that the given ones priced', () => {
  // Whole hours only, because pricedHours looks at just the first minute of each hour.
  const hour = fc.integer({ min: 0, max: 23 }).map((hours) => hours * 60);
  const window = fc
    .record({ start_min: hour, end_min: hour, days: fc.constantFrom(31, 96, 127) })
    .map((fields) => aPriceWindow(fields));
  fc.assert(
    fc.property(fc.array(window, { maxLength: 6 }), fc.boolean(), (windows, days) => {
      const groups = rentalGroupWindows(windows, { days });
      expect(pricedHours(groups.map((group) => group.window))).toEqual(pricedHours(windows));
      // Each window must be in exactly one group. The plain sort compares as text, which is enough
      // for positions 0 to 5.
      expect(groups.flatMap((group) => group.members).sort()).toEqual([...windows.keys()]);
    }),
  );
});

function pricedHours(windows: readonly RentalPriceWindow[]): boolean[] {
  return Array.from({ length: 7 * 24 }, (_, hour) =>
    windows.some(
      ({ days, start_min, end_min }) =>
        rentalDayInMask(days, Math.floor(hour / 24)) &&
        rentalClockInRange(start_min, end_min, (hour % 24) * 60),
    ),
  );
}
