/*
 * Checks whose opening hours count for a category's prices, with three outlets open on different
 * weekdays and units in only two of them.
 */
import { expect, test } from 'vitest';
import { rentedHours } from './configGaps.ts';

test('a price is needed as long as any outlet that rents for it is open', () => {
  const open = (weekday: number) => ({ weekday, open_min: 480, close_min: 1_260, closed: false });
  const outlet = (id: string, days: number[]) => ({ id, hours: days.map(open) }) as never;
  const config = {
    outlets: [outlet('first', []), outlet('second', [1]), outlet('third', [2, 3])],
    kelas: [{ id: 'table', category_id: 'billiards' }] as never,
    units: ['first', 'second'].map((outlet_id) => ({ outlet_id, kelas_id: 'table' })) as never,
  };
  expect(rentedHours(config, 'billiards', 'second')).toEqual([]);
  expect(rentedHours(config, 'karaoke', 'second')).toEqual([open(1)]);
  // Monday comes from the second outlet, which has a unit; Tuesday and Wednesday come from the
  // third, which is asked about.
  expect(rentedHours({ ...config, outlets: config.outlets.slice(1) }, 'billiards', 'third')).toEqual(
    [1, 2, 3].map(open),
  );
});
