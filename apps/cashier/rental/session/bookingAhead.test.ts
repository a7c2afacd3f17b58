import { expect, test } from 'vitest';
import { whoseUnit } from './bookingAhead';
import type { UnitBooking } from './mergeBoard';

const NOW = 1_800_000_000;
/** An hour each, so many minutes from now. */
const booked = (at: number, seated = false): UnitBooking => ({
  id: `${at}`,
  at: NOW + at * 60,
  minutes: 60,
  name: 'Ratna',
  seated,
  startAt: null,
  dp: 0,
});

test.each([
  ['late guests have it until their hours are over', [booked(-59), booked(1)], -59],
  ['then it is that of the next ones', [booked(-60), booked(0)], 0],
  ['who waits for it comes before others who are late', [booked(-50), booked(10, true)], 10],
  ['but not hours ahead', [booked(-5), booked(55, true)], -5],
  ['nor is who waited out their own hour forgotten', [booked(-65, true), booked(-5)], -65],
  ['whoever comes after their hours plays if nobody else is expected', [booked(-64), booked(180)], -64],
])('a booked unit: %s', (_, bookings, whose) => {
  expect(whoseUnit(bookings, NOW)?.id).toBe(`${whose}`);
});
