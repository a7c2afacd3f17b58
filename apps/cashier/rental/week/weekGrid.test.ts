import { expect, test } from 'vitest';
import { at, openHours } from '../../../../packages/domain/src/rental/clock/priceWindow.fixture';
import { bandsOf, gridHours, strokeRange } from './weekGrid';

const closed = { weekday: 1, open_min: 0, close_min: 0, closed: true };
const late = [10, 11, 12, 13, 14, 15, 16, 17, 22, 23, 0, 1];

test('the grid begins with the earliest opening and shows only hours in which somebody may play', () => {
  expect(gridHours([closed])).toHaveLength(24);
  expect(gridHours(openHours('22:00-02:00', '10:00-18:00', '', '', '', '', ''))).toEqual(late);
});

test('a stroke counts by places in the grid, so that it can cross midnight', () => {
  expect(strokeRange({ row: 2, at: 9 }, { row: 0, at: 11 }, late)).toEqual({
    rows: [0, 1, 2],
    fromMin: 23 * 60,
    toMin: 2 * 60,
  });
  expect(strokeRange({ row: 1, at: 9 }, { row: 1, at: 9 }, late).toMin).toBe(0);
});

test('a row is cut where its tariff changes; holidays have a row of their own', () => {
  const windows = [
    at('10:00-17:00', { name: 'Siang' }),
    at('17:00-02:00', { name: 'Malam' }),
    at('10:00-12:00', { name: 'Libur', is_holiday: true }),
  ];
  const hours = gridHours(openHours('10:00-02:00'));
  const shape = (row: number) => bandsOf(windows, row, hours).map(({ owner, span }) => [owner?.name, span]);
  expect(shape(0)).toEqual([
    ['Siang', 7],
    ['Malam', 9],
  ]);
  expect(shape(7)).toEqual([
    ['Libur', 2],
    [undefined, 14],
  ]);
});
