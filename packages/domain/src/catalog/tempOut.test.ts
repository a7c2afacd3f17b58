/*
 * Checks when something sold out comes back by default.
 */
import { expect, test } from 'vitest';
import { tempOutDefaultUntil } from './tempOut.ts';

// Midnight here is 17:00Z, seven hours ahead of UTC. With a 04:00 cutoff, 01:00 still belongs to
// the old day.
test.each([
  ['at midnight', '2026-03-09T10:00:00Z', {}, '2026-03-09T17:00:00.000Z'],
  ['past midnight', '2026-03-09T18:00:00Z', {}, '2026-03-10T17:00:00.000Z'],
  [
    'when the night is over',
    '2026-03-09T18:00:00Z',
    { day_end_cutoff_time: '04:00' },
    '2026-03-09T21:00:00.000Z',
  ],
  ['in Bali', '2026-03-09T10:00:00Z', { utc_offset_min: 480 }, '2026-03-09T16:00:00.000Z'],
])('the next day begins %s', (_, now, outlet, start) => {
  expect(tempOutDefaultUntil(new Date(now), outlet)).toBe(start);
});
