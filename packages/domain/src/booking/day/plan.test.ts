/*
 * Tries out how a visit of one or more guests is fitted into a day: within the hours, where
 * bookings, clean-ups and the other guests limit the starts, and outside of them, where somebody
 * is assigned regardless. Small builders turn services into visits and minutes into clock texts,
 * so that expectations read as hours. The last cases go through slotsFromDay to see which bookings
 * still keep their people busy.
 */
import { expect, test } from 'vitest';
import { aBooking, aDay, DATE, ms } from './day.fixture.ts';
import { nextFreeAfter, planAt, planIgnoringHours, planStarts, startsOutside } from './plan.ts';
import { slotsFromDay } from './slotsFromDay.ts';
import type { DayRecord } from './types.ts';

const options = { stepMin: 15, nowMs: ms('08:00'), earliestMs: null, forceWorking: new Set<string>() };
const service = (localId: string, staffId: string | null = null, durationMin = 30, bufferMin = 0) => ({
  localId,
  staffId,
  durationMin,
  bufferMin,
});
/**
 * Each argument is one guest, and its array holds the services that guest has one after the other.
 */
const visit = (...guests: ReturnType<typeof service>[][]) => ({
  date: DATE,
  guests: guests.map((lines) => ({ lines })),
});
/**
 * Minutes since midnight, the hour without a leading zero: 555 is 9.15.
 */
const clockOf = (minute: number) => `${Math.floor(minute / 60)}.${String(minute % 60).padStart(2, '0')}`;
const starts = (day: DayRecord, staffId: string | null, minutes = 45) =>
  planStarts(day, visit([service('a', staffId, minutes, 10)]), options).map(({ atMin }) => clockOf(atMin));

test('an hour is offered when nobody else has it, with the cleaning up before and after', () => {
  const day = aDay([aBooking('rina', [{ from: '10:00', to: '10:45', buffer: 10 }])]);
  // With the clean-up a start takes 55 minutes: 9.00 is done at 9.55, but 9.15 would last until
  // 10.10, into the booking. That one blocks until 10.55, so 11.00 is next.
  expect(starts(day, 'andi').slice(0, 3)).toEqual(['9.00', '11.00', '11.15']);
  expect(starts(day, null).slice(0, 3)).toEqual(['9.00', '9.15', '9.30']);
  // The customer has left by the time it closes.
  expect(starts(day, 'andi').at(-1)).toBe('20.15');
});

test('two guests who want the same person come one after the other, and others at the same time', () => {
  const both = visit([service('a', 'andi')], [service('b', 'andi')]);
  const plan = planAt(aDay(), both, 600, options)!;
  expect(plan.lines.map(({ startsMs }) => startsMs)).toEqual([ms('10:00'), ms('10:30')]);
  // The second guest names somebody and so chooses first, which leaves budi for the first. The
  // lines come back in the order of the guests all the same.
  const apart = planAt(aDay(), visit([service('a')], [service('b', 'andi')]), 600, options)!;
  expect(apart.lines).toMatchObject([
    { localId: 'a', guestNo: 1, staffId: 'budi', startsMs: ms('10:00') },
    { localId: 'b', guestNo: 2, staffId: 'andi', startsMs: ms('10:00') },
  ]);
  const taken = aDay([aBooking('rina', [{ from: '10:00', to: '11:00' }])]);
  expect(planAt(taken, both, 600, options)).toBeNull();
  expect(nextFreeAfter(taken, both, 600, options)?.atMin).toBe(660);
  // The second would have to wait until somebody else has left.
  const between = aDay([aBooking('rina', [{ from: '10:30', to: '12:00' }])]);
  // The first guest is done at 10:30, so with steps of 15 minutes the second has to start before
  // 10:45; andi is free again only at 12:00.
  expect(planAt(between, both, 600, options)).toBeNull();
});

const outsideBy = (day: DayRecord, ...of: Parameters<typeof visit>) =>
  planIgnoringHours(day, visit(...of), 1_290, ms('08:00')).lines.map(({ staffId }) => staffId);

test('outside of the hours each guest has somebody, for as long as there are enough', () => {
  // Each guest takes one person out of the pool. It is empty for the third, whose line stays
  // unassigned.
  expect(outsideBy(aDay(), [service('a')], [service('b')], [service('c')])).toEqual(['andi', 'budi', null]);
});

test.each([
  ['21:15', 'budi'],
  // The cleaning up would last into it.
  ['22:05', 'budi'],
  ['22:10', 'andi'],
])('who has less to do that day, but a visit at %s, leaves one at half past nine to %s', (from, staffId) => {
  // Two bookings at the same hour are fine here: load counts bookings, not minutes, so budi has
  // two and andi one.
  const hours = [{ staff_id: 'budi', from: '10:00', to: '11:00' }];
  const day = aDay([
    aBooking('sari', [{ from, to: '22:30' }]),
    aBooking('rina', hours),
    aBooking('dewi', hours),
  ]);
  // Half past nine plus 40 minutes ends at 22:10. A booking from 22:05 overlaps that, one from
  // 22:10 only touches it, and then the lighter load decides.
  expect(outsideBy(day, [service('a', null, 30, 10)])).toEqual([staffId]);
});

// The present moment itself is left out: at 08:00 the first is 8.30. From nine the outlet is open,
// so the list goes on at 21.00.
test.each([
  ['before the outlet opens and once it has closed', '08:00', 30, '8.30 21.00 21.30'],
  ['at which a visit would last until after it closes', '08:30', 60, '20.30 21.00 21.30'],
  ['of the morning, not of the night before', '00:00', 30, '4.00 4.30 5.00'],
])('outside are the half hours %s', (_, now, minutes, first) => {
  const found = startsOutside(aDay(), visit([service('a', null, minutes)]), ms(now)).map(clockOf);
  expect(found.slice(0, 3).join(' ')).toBe(first);
});

const hold = { status: 'pending_dp' } as const;
test.each([
  ['a hold that has run out', { ...hold, hold_expires_at: new Date(ms('07:59')).toISOString() }, true],
  ['a hold without an end', hold, false],
  ['an hour promised second', { conflicted: true }, true],
  ['one that was refused', { holdsSlot: false }, true],
])('%s leaves the hour free: %3$s', (_, more, isFree) => {
  const day = aDay([aBooking('rina', [{ from: '10:00', to: '11:00' }], more)]);
  // Names andi on purpose: with null, budi would be free at ten and the hour would be offered in
  // all cases.
  const services = [{ duration_min: 60, buffer_min: 0, staff_id: 'andi', assistant_staff_id: null }];
  const slots = slotsFromDay(day, {
    date: DATE,
    stepMin: 60,
    earliestMs: null,
    nowMs: ms('08:00'),
    services,
  });
  expect(slots.some(({ at_min }) => at_min === 600)).toBe(isFree);
});
