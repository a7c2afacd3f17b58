/*
 * Checks which added blocks give up minutes, and where the alarm lands, when a session is
 * shortened at minute 50. The last test feeds a plan back into `rentalPrice` to show that the
 * trims lower the bill.
 */
import { expect, test } from 'vitest';
import { aSession, wib } from '../session.fixture.ts';
import type { RentalSessionEvent, RentalSessionInput } from '../types.ts';
import { rentalPrice } from './rentalPrice.ts';
import { rentalShortenPlan } from './shortenPlan.ts';

const START = wib('2026-03-07 19:00');
const after = (minutes: number) => START + minutes * 60;
const alarm: RentalSessionEvent = { type: 'alarm_set', at: START, alarmAt: after(60) };
/**
 * The block lasts 30 minutes whatever `end` says, so `end` has to be 30 after the alarm before it,
 * or after `at` if there was none.
 */
const block = (id: string, at: number, end: number): RentalSessionEvent => ({
  type: 'extended',
  at: after(at),
  alarmAt: after(end),
  add: 'block',
  minutes: 30,
  id,
});
const packageHour = {
  mode: 'package' as const,
  package: { price: 50_000, durationMin: 60, crossingMode: 'fixed', salesStartMin: 0, salesEndMin: 0 },
};

// Cutting 45 from an alarm at 120 takes all of `b` (90 to 120) and 15 of `a` (60 to 90). With a
// block from 30 to 60, a cut of 25 reaches back to 35, but only the 10 minutes after now are given
// back. A cut down to exactly minute 60, where the package ends, is still allowed.
test.each<[string, Partial<RentalSessionInput>, number, object]>([
  ['no alarm, no plan', {}, 30, { trims: [], pastFloor: false }],
  ['time nobody sold comes off the alarm alone', { events: [alarm] }, 20, { trims: [], alarmAt: after(40) }],
  [
    'the last block added is trimmed first',
    { events: [alarm, block('a', 30, 90), block('b', 40, 120)] },
    45,
    {
      trims: [
        { of: 'b', minutes: 30 },
        { of: 'a', minutes: 15 },
      ],
      alarmAt: after(75),
    },
  ],
  [
    'time already played stays sold',
    { events: [block('a', 30, 60)] },
    25,
    { trims: [{ of: 'a', minutes: 10 }], alarmAt: after(35) },
  ],
  [
    'a pause keeps the alarm waiting',
    { events: [alarm, { type: 'paused', at: after(10) }, { type: 'resumed', at: after(25) }] },
    5,
    { trims: [], alarmAt: after(70) },
  ],
  ['a package is not cut', { ...packageHour, events: [alarm] }, 1, { trims: [], pastFloor: true }],
  [
    'time after a package is',
    { ...packageHour, events: [alarm, block('a', 30, 90)] },
    30,
    { trims: [{ of: 'a', minutes: 30 }], pastFloor: false, alarmAt: after(60) },
  ],
])('%s', (_, session, minutes, expected) => {
  expect(rentalShortenPlan(aSession(session), after(50), minutes)).toMatchObject(expected);
});

test('a shortened block is billed no longer', () => {
  const events = [alarm, block('a', 40, 90)];
  const session = aSession({ until: after(50), events });
  const { trims, alarmAt } = rentalShortenPlan(session, after(50), 30);
  const shortened = { ...session, events: [...events, { type: 'alarm_set', at: after(50), alarmAt, trims }] };
  // The block adds its 30 minutes to the 50 played until the trim removes them.
  expect([session, shortened].map((each) => rentalPrice(each).billedMinutes)).toEqual([80, 50]);
});
