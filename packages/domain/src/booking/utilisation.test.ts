/*
 * Checks how many minutes of a three-hour opening are taken, with overlaps, a day off and a closed
 * day.
 */
import { expect, test } from 'vitest';
import { serviceBookingUtilisation, type UtilisationInput } from './utilisation.ts';

const at = (clock: string) => Date.parse(`2025-06-10T${clock}+07:00`);
const taken = (from: string, until: string) => ({ from_ms: at(from), until_ms: at(until) });

/** Open from 9:00 to 12:00. */
const filled = (input: Partial<UtilisationInput>) =>
  serviceBookingUtilisation({
    date: '2025-06-10',
    utc_offset_min: 420,
    hours: [],
    fallback: { open_min: 540, close_min: 720 },
    working: true,
    busy: [],
    ...input,
  });

test('counts the taken minutes of the opening hours once', () => {
  // Unsorted on purpose. Clipped and merged they give 9:00 to 9:05, 10:00 to 11:10:30 and 11:30 to
  // 12:00, which is 105.5 minutes, rounded down to 105.
  const busy = [
    taken('11:30:00', '13:00:00'),
    taken('10:00:00', '11:00:00'),
    taken('10:15:00', '10:30:00'),
    taken('10:45:00', '11:10:30'),
    taken('08:00:00', '09:05:00'),
  ];
  expect(filled({ busy })).toEqual({ available_min: 180, filled_min: 5 + 70 + 30 });
});

test('bookings of a day off still show', () => {
  expect(filled({ working: false, busy: [taken('09:00:00', '10:00:00')] })).toEqual({
    available_min: 0,
    filled_min: 60,
  });
});

test('a closed day has nothing to fill', () => {
  // Weekday 2 is the Tuesday of the date, so this row closes the very day that is asked for.
  const hours = [{ weekday: 2, open_min: 540, close_min: 720, closed: true }];
  expect(filled({ hours, busy: [taken('09:00:00', '10:00:00')] })).toEqual({
    available_min: 0,
    filled_min: 0,
  });
});
