/*
 * Runs small descriptions of play through the real price and checks the bill lines made from it.
 * The first group looks at the lines of one price, which must add up to its total; the second at
 * the lines between two prices, which may move one way only. Amounts are easy to follow by hand:
 * unless a case says otherwise, an hour costs 30_000, with 10% tax on top.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { rentalPrice } from '../price/rentalPrice.ts';
import { aSession, aSnapshot, aWindow, wib } from '../session.fixture.ts';
import type { RentalPriceResult } from '../types.ts';
import { rentalAdjustLines } from './adjustLines.ts';
import { rentalTimeLines } from './timeLines.ts';

const START = wib('2026-03-07 19:00');

/**
 * What is left out takes its default in `priceOf`: no package, service, move or prepaid lot, and
 * tax on top of prices.
 */
interface Play {
  minutes: number;
  packagePrice?: number;
  service?: number;
  inclusive?: boolean;
  pricePerHour?: number;
  kuotaMinutes?: number;
  /** Minutes on a second table whose entertainment tax is twice as high. */
  moved?: number;
}

/**
 * A package is recognised by `undefined` and not by zero, so one that costs nothing is still a
 * package. It lasts 60 minutes, and time beyond that is open time. A move adds its minutes after
 * the first ones, on a table that differs in unit, class and tax but not in price.
 */
function priceOf(play: Play): RentalPriceResult {
  const { minutes, packagePrice, service = 0, inclusive = false, pricePerHour = 30_000, moved = 0 } = play;
  const table = aSnapshot({
    windows: [aWindow('Normal', pricePerHour)],
    pajakHiburanBp: 1000,
    pricesIncludeTax: inclusive,
    serviceOnTime: true,
    serviceChargeBp: service,
  });
  return rentalPrice(
    aSession({
      until: START + (minutes + moved) * 60,
      mode: packagePrice === undefined ? 'open' : 'package',
      package:
        packagePrice === undefined
          ? null
          : { price: packagePrice, durationMin: 60, crossingMode: 'fixed', salesStartMin: 0, salesEndMin: 0 },
      snapshots: [table, { ...table, unitId: 'table-2', kelasId: 'vip', pajakHiburanBp: 2000 }],
      events: moved > 0 ? [{ type: 'moved', at: START + minutes * 60, snapshotIndex: 1 }] : [],
      kuota: play.kuotaMinutes
        ? [
            {
              lotId: 'lot',
              kelasId: 'regular',
              minutesRemaining: play.kuotaMinutes,
              valueRemaining: 10_000,
              windowStartMin: 0,
              windowEndMin: 0,
              crossing: '',
            },
          ]
        : [],
    }),
  );
}

/**
 * The lines need the same package and tax settings as the price they are made from, so both come
 * from one `play`.
 */
const linesOf = (play: Play) =>
  rentalTimeLines(priceOf(play), {
    isPackage: play.packagePrice !== undefined,
    bp0: 1000,
    inclusive: play.inclusive ?? false,
  });

describe('time lines', () => {
  // With 5% service, tax is reckoned on price and service together: a package of 50_000 bears
  // 2_500 service and 10% of 52_500, which is 5_250. The 30 minutes after it cost 15_000 and stand
  // on a line of their own.
  test.each<[string, Play, object[]]>([
    ['open time', { minutes: 90 }, [{ kind: 'open', bp: 1000, subtotal: 45_000, tax: 4_500 }]],
    ['a package', { minutes: 60, packagePrice: 50_000 }, [{ kind: 'package', subtotal: 50_000, tax: 5_000 }]],
    [
      'a package and the time after it',
      { minutes: 90, packagePrice: 50_000, service: 500 },
      [
        { kind: 'package', subtotal: 50_000, service: 2_500, tax: 5_250 },
        { kind: 'open', subtotal: 15_000, service: 750, tax: 1_575 },
      ],
    ],
    [
      'time that costs nothing',
      { minutes: 30, pricePerHour: 0 },
      [{ kind: 'open', bp: 1000, subtotal: 0, tax: 0 }],
    ],
  ])('%s', (_, play, expected) => {
    // The expected line is spread last, so a case can override the rate and tax mode that are
    // filled in here.
    expect(linesOf(play)).toEqual(expected.map((line) => ({ bp: 1000, inclusive: false, ...line })));
  });

  // Odd prices, a second tax rate, service and included tax each bring their own rounding. The sum
  // must match to the unit, or a bill would differ from the price that guests were told.
  test('the lines add up to the price whatever is rounded', () => {
    const play = fc.record({
      minutes: fc.nat(200),
      moved: fc.nat(60),
      packagePrice: fc.option(fc.nat(99_999), { nil: undefined }),
      service: fc.constantFrom(0, 500, 750),
      inclusive: fc.boolean(),
      pricePerHour: fc.nat(99_999),
    });
    fc.assert(
      fc.property(play, (drawn) => {
        const sum = linesOf(drawn).reduce(
          (total, line) => total + line.subtotal + (line.service ?? 0) + line.tax,
          0,
        );
        expect(sum).toBe(priceOf(drawn).timeTotal);
      }),
    );
  });
});

describe('adjustments', () => {
  const adjust = (before: Play, after: Play, allowRaise = false) =>
    rentalAdjustLines(priceOf(before), priceOf(after), { inclusive: false, allowRaise });

  test('a shorter session lowers its bill', () => {
    // An hour less takes off 30_000, its 5% service of 1_500 and 10% tax on 31_500, which is
    // 3_150: together 34_650.
    const { lines, adjust: change } = adjust({ minutes: 120, service: 500 }, { minutes: 60, service: 500 });
    expect(lines).toEqual([
      { bp: 1000, baseDelta: -30_000, serviceDelta: -1_500, taxDelta: -3_150, inclusive: false },
    ]);
    expect(change).toMatchObject({ amountDelta: -30_000, totalDelta: -34_650, kuotaDelta: [] });
  });

  // The bill holds 90 minutes, or 45_000, though the old price is for 120. Down to 60 minutes, or
  // 30_000, leaves -15_000; comparing the two prices would take off 30_000.
  test('what was billed counts, not what the old price would bill', () => {
    const [billed] = linesOf({ minutes: 90 });
    const prices = [priceOf({ minutes: 120 }), priceOf({ minutes: 60 })] as const;
    const { lines } = rentalAdjustLines(...prices, { inclusive: false, billed: [billed!] });
    expect(lines).toMatchObject([{ baseDelta: -15_000, taxDelta: -1_500 }]);
  });

  // The move keeps 90 minutes in all, but ten of them pass from the 10% rate to the 20% one. One
  // rate falls while the other rises, which is refused even where rises are allowed. In the last
  // case the rise lies in the minutes taken from a prepaid lot, and these count like money.
  test.each<[string, Play, Play, boolean, string | null]>([
    ['a rise', { minutes: 60 }, { minutes: 61 }, false, 'adjust_not_negative'],
    ['an allowed rise', { minutes: 60 }, { minutes: 61 }, true, null],
    [
      'a rise beside a fall',
      { minutes: 60, moved: 30 },
      { minutes: 50, moved: 40 },
      true,
      'adjust_mixed_sign',
    ],
    [
      'more prepaid time',
      { minutes: 30, kuotaMinutes: 30 },
      { minutes: 40, kuotaMinutes: 40 },
      false,
      'adjust_not_negative',
    ],
  ])('%s', (_, before, after, allowRaise, code) => {
    // Compares the error's `code`, so the wording of its message doesn't matter here.
    if (code === null) expect(() => adjust(before, after, allowRaise)).not.toThrow();
    else expect(() => adjust(before, after, allowRaise)).toThrow(expect.objectContaining({ code }));
  });
});
