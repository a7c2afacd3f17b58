/*
 * Checks the comparison of opening hours with price windows in both directions: open time without
 * a price, and priced time while closed. Most cases share one outlet that opens only on Friday
 * from 18:00 to 02:00, so the hours after midnight show which weekday's prices apply.
 */
import { expect, test } from 'vitest';
import { rentalPricedOutsideHours, rentalPriceGaps, rentalRequiredCoverage } from './priceGaps.ts';
import { at, openHours } from './priceWindow.fixture.ts';

const FRIDAY = 1 << 4;
const fridayNight = openHours('', '', '', '', '18:00-02:00', '', '');

test('a night’s small hours need that night’s prices', () => {
  // Six hours before midnight and two after make 480 minutes, all in Friday's row and none in
  // Saturday's.
  const friday = rentalRequiredCoverage(fridayNight, 0).map((row) => row.filter(Boolean).length);
  expect(friday).toEqual([0, 0, 0, 0, 480, 0, 0]);
});

test.each([
  ['priced throughout', [at('18:00-02:00', { days: FRIDAY })], 'start_day', []],
  [
    'by the calendar the night is Saturday’s',
    [at('18:00-02:00', { days: FRIDAY })],
    'calendar_day',
    [[6, 0, 120]],
  ],
  [
    'a hole and an early end',
    [at('18:00-20:00'), at('21:00-01:00')],
    'start_day',
    [
      [5, 1200, 1260],
      [6, 60, 120],
    ],
  ],
  [
    'holidays are too rare to count',
    [at('18:00-02:00', { is_holiday: true })],
    'start_day',
    [
      [5, 1080, 1440],
      [6, 0, 120],
    ],
  ],
  ['closed on purpose', [at('18:00-01:00'), at('01:00-02:00', { kind: 'closed' })], 'start_day', []],
])('%s', (_, windows, mode, gaps) => {
  // Gaps are reported by the calendar, even when Friday's prices apply: the early end at 01:00
  // shows as weekday 6, minutes 60 to 120.
  const found = rentalPriceGaps(windows, fridayNight, 0, mode);
  expect(found.map(({ weekday, fromMin, toMin }) => [weekday, fromMin, toMin])).toEqual(gaps);
});

test('an outlet without hours asks for no prices', () => {
  expect(rentalPriceGaps([], [], 0)).toEqual([]);
});

test('finds prices that go on after closing', () => {
  const windows = [at('18:00-04:00', { days: FRIDAY }), at('12:00-13:00', { kind: 'closed' })];
  const after = (mode?: string) =>
    rentalPricedOutsideHours(windows, fridayNight, 0, mode).map(({ weekday, fromMin, toMin }) => [
      weekday,
      fromMin,
      toMin,
    ]);
  expect(after()).toEqual([[5, 120, 240]]);
  // By the calendar the window's small hours are those of Friday morning.
  expect(after('calendar_day')).toEqual([[5, 0, 240]]);
  // Closed from 22:00 until 10:00 is 720 minutes, so the stretch from 1320 ends at 2040 instead of
  // wrapping to 600.
  expect(rentalPricedOutsideHours([at('20:00-10:00')], openHours('10:00-22:00'), 0)[0]).toEqual({
    weekday: 1,
    fromMin: 1320,
    toMin: 2040,
  });
  expect(rentalPricedOutsideHours(windows, [], 0)).toEqual([]);
});
