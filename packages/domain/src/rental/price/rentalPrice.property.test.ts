/*
 * Draws random sessions and checks rules that must hold for whatever `rentalPrice` returns, not
 * fixed amounts. `steps` supplies raw moves, `history` turns them into events that can follow one
 * another, and `sessions` joins them with drawn rules and package terms under the price list a
 * test hands in. The properties then compare fields of one result, or results for the same session
 * at different instants.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aSnapshot, aWindow, wib } from '../session.fixture.ts';
import type { RentalPackageTerms, RentalSessionEvent, RentalSessionInput, RentalSnapshot } from '../types.ts';
import { rentalPrice } from './rentalPrice.ts';

const START = wib('2026-03-07 17:23');

const steps = fc.array(
  fc.record({
    wait: fc.nat(4000),
    type: fc.constantFrom('pause', 'alarm_set', 'extended', 'asked', 'alarm_acked', 'alarm_cleared', 'moved'),
    minutes: fc.integer({ min: 1, max: 90 }),
    add: fc.constantFrom('block', 'package', null),
  }),
  { maxLength: 8 },
);

/** What can happen to a session, in an order in which it can happen. */
const history = steps.map((taken) => {
  // Waits are zero or more, so events come in time order, though two may share an instant. The
  // `paused` flag makes pauses and resumes alternate, since pausing twice or resuming without a
  // pause is refused as `rental_events_invalid`.
  let at = START;
  let paused = false;
  return taken.map(({ wait, type, minutes, add }, index): RentalSessionEvent => {
    at += wait;
    if (type === 'pause') {
      paused = !paused;
      return { type: paused ? 'paused' : 'resumed', at };
    }
    const alarmAt = at + minutes * 60;
    if (type === 'extended') return { type, at, alarmAt, add, minutes, id: `${index}` };
    return type === 'moved' ? { type, at, snapshotIndex: 1 } : { type, at, alarmAt };
  });
});

const rules = fc.record({
  roundingMinutes: fc.constantFrom(0, 1, 15, 30, 60),
  graceMinutes: fc.constantFrom(0, 5, 15),
  minimumMinutes: fc.constantFrom(0, 30, 60),
  timeupGap: fc.constantFrom('free', 'bill'),
  crossingMode: fc.constantFrom('split', 'higher', 'start'),
});

/**
 * Null gives an open session. The start at 17:23 is minute 1043, inside each drawn sales period;
 * the earliest end, 1100, comes 57 minutes later, so longer packages can outlast their sales
 * hours.
 */
const packageTerms: fc.Arbitrary<RentalPackageTerms | null> = fc.option(
  fc.record({
    price: fc.nat(200_000),
    durationMin: fc.integer({ min: 0, max: 180 }),
    crossingMode: fc.constantFrom('fixed', 'window_only'),
    salesDays: fc.constantFrom(127, null),
    salesStartMin: fc.constant(600),
    salesEndMin: fc.constantFrom(1100, 1140, 1200),
  }),
);

/**
 * `until` is counted from the last event, so no event falls after it. The second snapshot gives
 * `moved` a target at index 1 and differs only in its unit, so a move leaves the rate alone.
 */
function sessions(terms: Partial<RentalSnapshot>): fc.Arbitrary<RentalSessionInput> {
  return fc.record({ history, rules, packageTerms, played: fc.nat(20_000) }).map((drawn) => {
    const snapshot = aSnapshot({ ...terms, rules: { ...aSnapshot().rules, ...drawn.rules } });
    return {
      mode: drawn.packageTerms ? 'package' : 'open',
      package: drawn.packageTerms,
      startedAt: START,
      until: (drawn.history.at(-1)?.at ?? START) + drawn.played,
      live: true,
      snapshots: [snapshot, { ...snapshot, unitId: 'table-2' }],
      events: drawn.history,
    };
  });
}

/**
 * Eight waits of 4,000 seconds plus 20,000 played reach over 14 hours, past 04:00 where these
 * windows end. A minute at 10,001 an hour leaves 41 sixtieths of a rupiah, which puts the sharing
 * of rounded amounts to work.
 */
const severalPrices = {
  windows: [aWindow('Sore', 25_000, 10, 18), aWindow('Malam', 37_500, 18, 0), aWindow('Larut', 10_001, 0, 4)],
  pajakHiburanBp: 1000,
  serviceOnTime: true,
  serviceChargeBp: 500,
};

test('segments add up to the price, and no part of it is negative', () => {
  fc.assert(
    fc.property(sessions(severalPrices), (session) => {
      const price = rentalPrice(session);
      const sum = (field: 'amount' | 'billedMinutes') =>
        price.segments.reduce((total, segment) => total + segment[field], 0);
      expect(sum('amount')).toBe(price.openAmount);
      expect(sum('billedMinutes')).toBe(price.billedMinutes);
      expect(price.openByBp.reduce((total, part) => total + part.amount, 0)).toBe(price.openAmount);
      // The leading 0 gives `Math.min` a value when there are no segments.
      expect(Math.min(0, ...price.segments.map(({ amount }) => amount))).toBe(0);
      const tax = price.taxes.reduce((total, { amount }) => total + amount, 0);
      expect(price.timeTotal).toBe(price.timeSubtotal + price.serviceCharge + tax);
    }),
  );
});

test('more time at one rate never costs less', () => {
  fc.assert(
    fc.property(sessions({ pajakHiburanBp: 1000 }), fc.nat(10_000), (session, longer) => {
      const later = rentalPrice({ ...session, until: session.until + longer });
      expect(later.timeTotal).toBeGreaterThanOrEqual(rentalPrice(session).timeTotal);
    }),
  );
});

// `nextBlockAt` is the last second at the present bill, so one second later must cost more
// minutes. Null means no rise is due, which is tested 100,000 seconds ahead.
test('the bill grows right after the instant named, and not before', () => {
  fc.assert(
    fc.property(sessions({}), (session) => {
      const { billedMinutes, nextBlockAt } = rentalPrice(session);
      const billedAt = (until: number) => rentalPrice({ ...session, until }).billedMinutes;
      expect(billedAt(nextBlockAt ?? session.until + 100_000)).toBe(billedMinutes);
      if (nextBlockAt !== null) expect(billedAt(nextBlockAt + 1)).toBeGreaterThan(billedMinutes);
    }),
  );
});
