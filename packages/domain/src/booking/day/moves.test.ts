/*
 * Checks that a booking can be moved as a whole: freeSlots offers the starts, and movedTo turns
 * the one at 14:00 into lines. The cases cover two guests side by side or one after the other, a
 * helper who is busy, and a person who has left.
 */
import { expect, test } from 'vitest';
import { aBooking, aDay, at, DATE, ms } from './day.fixture.ts';
import { freeSlots, movedTo } from './moves.ts';

const query = { date: DATE, stepMin: 15, nowMs: ms('08:00') };
const child = { guest_no: 2, staff_id: 'budi', name: 'Potong anak' };
const mother = aBooking('wulan', [
  { from: '10:00', to: '11:00' },
  { from: '10:00', to: '10:30', ...child },
]);
/**
 * Gives person and start for each line, in the order of the booking's lines and not of time.
 */
const startsOf = (booking = mother, more: object = {}, day = aDay([booking])) =>
  movedTo(
    booking,
    freeSlots(day, booking, { ...query, ...more }).find(({ at_min }) => at_min === 14 * 60)!,
  ).map(({ staff_id, starts_at }) => `${staff_id} ${starts_at}`);

test('guests who come together are moved together', () => {
  expect(startsOf()).toEqual([`andi ${at('14:00')}`, `budi ${at('14:00')}`]);
  // With one person for both, the second has to wait.
  expect(startsOf(mother, { staffId: 'andi' })).toEqual([`andi ${at('14:00')}`, `andi ${at('15:00')}`]);
  // Only the mother's line is given to Budi. The child's was his already, so both fall to him and
  // one has to wait until 15:00.
  expect(startsOf(mother, { byLine: { 'wulan-0': 'budi' } })).toEqual([
    `budi ${at('14:00')}`,
    `budi ${at('15:00')}`,
  ]);
});

test('services of one guest follow each other, with whoever helps', () => {
  const rina = aBooking('rina', [
    { from: '10:00', to: '10:30', assistant_staff_id: 'budi' },
    { from: '10:30', to: '11:00' },
  ]);
  expect(startsOf(rina)).toEqual([`andi ${at('14:00')}`, `andi ${at('14:30')}`]);
  const busy = aBooking('other', [{ from: '14:00', to: '15:00', staff_id: 'budi' }]);
  // Budi helps in the first half hour and is taken from 14:00 to 15:00. A start at 13:45 would
  // need him until 14:15, one at 14:30 at once; 15:00 is free.
  const slots = freeSlots(aDay([rina, busy]), rina, query).map(({ at_min }) => at_min);
  expect([slots.includes(13 * 60 + 45), slots.includes(14 * 60 + 30), slots.includes(15 * 60)]).toEqual([
    false,
    false,
    true,
  ]);
});

test('whoever was booked with somebody who has left finds an hour with the others', () => {
  const day = aDay([mother]);
  const staff = day.staff.map((person) =>
    person.id === 'andi' ? { ...person, has_left: true, working: {}, serves: false } : person,
  );
  // Budi is the only one left, so he takes both. The child goes first for 30 minutes and the
  // mother follows at 14:30, though her line is listed first.
  expect(startsOf(mother, {}, { ...day, staff })).toEqual([`budi ${at('14:30')}`, `budi ${at('14:00')}`]);
});
