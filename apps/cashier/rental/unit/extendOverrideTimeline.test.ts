/*
 * Checks the minutes, the meeting state and the scale of the drawn line, with times in seconds
 * from now.
 */
import { expect, test } from 'vitest';
import { extendOverrideTimeline } from './extendOverrideTimeline';

const evening = { now: 0, currentEnd: 600, bookingAt: 1_200, bufferMin: 15 };

// Ready is newEnd plus 15 minutes: 1,800 + 900 = 2,700, which is 1,500 seconds after the booking,
// so 25 minutes. With 300 it is 1,200, just when the booking begins, so nothing overlaps.
test.each([
  { newEnd: 1_800, overlapMin: 25, guestMeets: 'inUse' },
  { newEnd: 900, overlapMin: 10, guestMeets: 'cleaning' },
  { newEnd: 300, overlapMin: 0, guestMeets: 'cleaning' },
])('who plays until $newEnd s keeps the next guests waiting for $overlapMin minutes', (each) => {
  const line = extendOverrideTimeline({ ...evening, newEnd: each.newEnd });
  expect(line).toMatchObject({ overlapMin: each.overlapMin, guestMeets: each.guestMeets });
  // Booked before the others were done: they wait from then on.
  expect(
    extendOverrideTimeline({ now: 0, currentEnd: 600, newEnd: 1_200, bookingAt: -900, bufferMin: 0 }).waitMin,
  ).toBe(35);
  expect(line.overlap === null).toBe(each.overlapMin === 0);
});

test('the line ends beyond the moment when the unit is clean', () => {
  // The whole line is 2,700 × 1.18 = 3,186 seconds long.
  const line = extendOverrideTimeline({ ...evening, newEnd: 1_800 });
  expect(line.readyAt).toBe(2_700);
  expect(line.ticks.map(({ at }) => at)).toEqual([0, 600, 1_200, 1_800]);
  expect(line.booking.from).toBeCloseTo(1_200 / 3_186);
  expect(line.overlap!.to).toBeCloseTo(2_700 / 3_186);
});
