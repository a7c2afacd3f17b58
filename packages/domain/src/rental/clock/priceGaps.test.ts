import { expect, test } from 'vitest';
import { rentalPriceGaps, rentalRequiredCoverage } from './priceGaps.ts';
import { at, openHours } from './priceWindow.fixture.ts';

const FRIDAY = 1 << 4;
const fridayNight = openHours('', '', '', '', '18:00-02:00', '', '');

test('a night’s small hours need that night’s prices', () => {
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
  const found = rentalPriceGaps(windows, fridayNight, 0, mode);
  expect(found.map(({ weekday, fromMin, toMin }) => [weekday, fromMin, toMin])).toEqual(gaps);
});

test('an outlet without hours asks for no prices', () => {
  expect(rentalPriceGaps([], [], 0)).toEqual([]);
});
