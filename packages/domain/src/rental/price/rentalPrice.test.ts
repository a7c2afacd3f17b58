/*
 * Pins `rentalPrice` to worked examples: one full bill first, then minutes, rates, prepaid lots,
 * tax and refusals in turn. Most cases start at 19:00 on a Saturday and override a few fields of
 * the fixture session, which lasts an hour at 30,000 an hour, or 500 a minute. Tables mostly match
 * only the fields they name, so a row says nothing about the rest of the result.
 */
import { describe, expect, test } from 'vitest';
import { aSession, aSnapshot, aWindow, wib } from '../session.fixture.ts';
import type { RentalPackageTerms, RentalSessionInput } from '../types.ts';
import { rentalPrice } from './rentalPrice.ts';

const START = wib('2026-03-07 19:00');
/**
 * Instants are in seconds, so minutes are multiplied by 60.
 */
const after = (minutes: number) => START + minutes * 60;
const fromMinutes = (minutes: number) => ({ startedAt: START, until: after(minutes) });

/**
 * With these terms each copy covers a full 60 minutes from where the one before it ends, as the
 * case with two copies shows: minutes 0 to 120 for 100,000.
 */
function aPackage(over: Partial<RentalPackageTerms> = {}): RentalPackageTerms {
  return {
    price: 50_000,
    durationMin: 60,
    crossingMode: 'fixed',
    salesStartMin: 0,
    salesEndMin: 0,
    ...over,
  };
}

// Saturday is bit 5 of `days` and Sunday bit 6. The hour after midnight falls on Sunday by the
// calendar, yet it must take the Saturday rate of 30,000 and not the 99,000 of the Sunday window,
// because it belongs to the night that began on Saturday.
test('a billiard table that ran past midnight costs what the price list says', () => {
  const saturday = { days: 1 << 5 };
  const table = aSnapshot({
    windows: [
      aWindow('Malam', 50_000, 18, 0, saturday),
      aWindow('Larut', 30_000, 0, 4, saturday),
      aWindow('Minggu', 99_000, 0, 4, { days: 1 << 6 }),
    ],
    pajakHiburanBp: 1000,
    serviceOnTime: true,
    serviceChargeBp: 500,
  });
  const price = rentalPrice({
    mode: 'package',
    snapshots: [table],
    package: aPackage({ price: 45_000 }),
    startedAt: wib('2026-03-07 22:30'),
    until: wib('2026-03-08 01:00'),
    live: false,
    events: [
      { type: 'paused', at: wib('2026-03-07 23:10') },
      { type: 'resumed', at: wib('2026-03-07 23:25') },
    ],
  });

  // The pause moves the end of the hour paid for to 23:45. Then 15 minutes at 50,000 and 60 at 30,000.
  expect(
    price.segments.map(({ windowName, from, to, billedMinutes, amount }) => [
      windowName,
      from,
      to,
      billedMinutes,
      amount,
    ]),
  ).toEqual([
    ['Malam', wib('2026-03-07 23:45'), wib('2026-03-08 00:00'), 15, 12_500],
    ['Larut', wib('2026-03-08 00:00'), wib('2026-03-08 01:00'), 60, 30_000],
  ]);
  // 150 minutes less a pause of 15 leave 135 active. The subtotal is 45,000 + 12,500 + 30,000 =
  // 87,500, and 5% service adds 4,375. Tax is 10% of the 91,875 together, 9,187.5 rounded to
  // 9,188, which makes 101,063.
  expect(price).toMatchObject({
    activeSeconds: 135 * 60,
    packageMinutesCovered: 60,
    packageCopies: 1,
    timeSubtotal: 87_500,
    serviceCharge: 4_375,
    taxes: [{ code: 'PAJAK_HIBURAN', bp: 1000, base: 91_875, amount: 9_188, inclusive: false }],
    timeTotal: 101_063,
  });
});

// Added blocks are billed to their end even if play stops sooner: one running from minute 40 to 70
// makes 50 minutes played into 70. If the alarm stood at 65, the block lies at 65 to 95, apart
// from the time played, so 50 + 30 = 80. Trimming the whole block leaves the 50 played.
describe('minutes billed', () => {
  // With blocks of 30 and a grace of 5, minute 65 is still within the grace of the third block and
  // bills 60, while minute 66 bills 90. The package sold until 20:00 covers 60 of its 90 minutes,
  // so the second hour is billed as open time.
  test.each<[string, Partial<Parameters<typeof aSession>[0]>, Partial<ReturnType<typeof rentalPrice>>]>([
    [
      'nothing played yet still costs the minimum',
      { ...fromMinutes(0), rules: { minimumMinutes: 60 } },
      {
        billedMinutes: 60,
        activeSeconds: 0,
        openAmount: 30_000,
        minimumApplied: true,
        notes: [{ code: 'minimum', minutes: 60 }],
      },
    ],
    [
      'a started block counts once its grace is over',
      { ...fromMinutes(66), rules: { roundingMinutes: 30, graceMinutes: 5 } },
      { billedMinutes: 90, notes: [{ code: 'rounded', minutes: 90 }] },
    ],
    [
      'a started block within its grace is free',
      { ...fromMinutes(65), rules: { roundingMinutes: 30, graceMinutes: 5 } },
      { billedMinutes: 60 },
    ],
    [
      'a block added at minute 40 is billed whole',
      {
        ...fromMinutes(50),
        events: [{ type: 'extended', at: after(40), alarmAt: after(70), add: 'block', minutes: 30, id: 'a' }],
      },
      { billedMinutes: 70, openAmount: 35_000, notes: [{ code: 'added_block', minutes: 20 }] },
    ],
    [
      'an added block follows the time the alarm still had',
      {
        ...fromMinutes(50),
        events: [
          { type: 'alarm_set', at: START, alarmAt: after(65) },
          { type: 'extended', at: after(40), alarmAt: after(95), add: 'block', minutes: 30, id: 'a' },
        ],
      },
      { billedMinutes: 80 },
    ],
    [
      'a block taken back again costs only what was played',
      {
        ...fromMinutes(50),
        events: [
          { type: 'extended', at: after(40), alarmAt: after(70), add: 'block', minutes: 30, id: 'a' },
          { type: 'alarm_set', at: after(45), alarmAt: after(45), trims: [{ of: 'a', minutes: 30 }] },
        ],
      },
      { billedMinutes: 50, notes: [{ code: 'after_alarm', minutes: 5 }] },
    ],
    [
      'further copies of a package follow it',
      {
        ...fromMinutes(100),
        mode: 'package',
        package: aPackage(),
        events: [{ type: 'extended', at: after(50), alarmAt: after(120), add: 'package', minutes: 60 }],
      },
      { billedMinutes: 0, packageCopies: 2, coverage: [[0, 120]], timeSubtotal: 100_000, timeTotal: 100_000 },
    ],
    [
      'a package sold until 20:00 covers no later minute',
      {
        ...fromMinutes(120),
        mode: 'package',
        package: aPackage({
          durationMin: 90,
          crossingMode: 'window_only',
          salesDays: 127,
          salesStartMin: 600,
          salesEndMin: 1200,
        }),
      },
      { coverage: [[0, 60]], packageMinutesCovered: 60, billedMinutes: 60, openAmount: 30_000 },
    ],
    [
      'an open table whose players pay by ticket is free',
      { mode: 'open_table' },
      { billedMinutes: 0, timeTotal: 0 },
    ],
    [
      'an open table with a charge costs that charge',
      { mode: 'open_table', openTableChargePerHour: 12_000 },
      { billedMinutes: 60, timeTotal: 12_000 },
    ],
  ])('%s', (_, session, expected) => {
    // Objects match on the named fields only, but arrays must match in length, so a row that lists
    // `notes` also rules out any further note.
    expect(rentalPrice(aSession(session))).toMatchObject(expected);
  });

  // The alarm rings at minute 30. The question at minute 20 comes too early to end the gap, so it
  // runs to the one at 37: 7 minutes, or 420 seconds. They come off the 60 only when the rule is
  // `free` or the gap is waived, but the gap and its note are reported in each case.
  test.each([
    ['bill', false, 60],
    ['free', false, 53],
    ['bill', true, 53],
  ])(
    'time after an alarm nobody heard (%s, waived %s) leaves %i minutes',
    (timeupGap, waiveTimeupGap, billed) => {
      const price = rentalPrice(
        aSession({
          rules: { timeupGap },
          waiveTimeupGap,
          events: [
            { type: 'alarm_set', at: START, alarmAt: after(30) },
            { type: 'asked', at: after(20) },
            { type: 'asked', at: after(37) },
          ],
        }),
      );
      expect(price).toMatchObject({
        billedMinutes: billed,
        timeupGapSeconds: 420,
        notes: [{ code: 'after_alarm', minutes: 7 }],
      });
    },
  );

  // The 30 minutes played split 20 to 10, so the minimum of 60 splits 40 to 20 and each unit
  // charges its part at its own rate: 40 at 500 a minute and 20 at 1,000. Billing the missing 30
  // minutes to the last unit alone would cost more.
  test('a minimum is shared by the units that were played on', () => {
    const price = rentalPrice(
      aSession({
        ...fromMinutes(30),
        snapshots: [
          aSnapshot({ rules: { ...aSnapshot().rules, minimumMinutes: 60 } }),
          aSnapshot({ unitId: 'table-2', windows: [aWindow('VIP', 60_000)] }),
        ],
        events: [{ type: 'moved', at: after(20), snapshotIndex: 1 }],
      }),
    );
    expect(
      price.segments.map(({ unitId, billedMinutes, amount }) => [unitId, billedMinutes, amount]),
    ).toEqual([
      ['table-1', 40, 20_000],
      ['table-2', 20, 20_000],
    ]);
  });
});

describe('rates', () => {
  // Play from 19:00 to 21:00 spends one hour in each window. `split` adds 30,000 and 40,000,
  // `higher` takes 40,000 for both hours and `start` takes 30,000 for both.
  const evening = { windows: [aWindow('Sore', 30_000, 10, 20), aWindow('Malam', 40_000, 20, 2)] };

  test.each([
    ['split', 70_000, ['Sore', 'Malam']],
    ['higher', 80_000, ['Malam']],
    ['start', 60_000, ['Sore']],
  ])('play across two price windows, crossing by "%s", costs %i', (crossingMode, amount, names) => {
    const rules = { ...aSnapshot().rules, crossingMode };
    const price = rentalPrice(
      aSession({ ...fromMinutes(120), snapshots: [aSnapshot({ ...evening, rules })] }),
    );
    expect(price.openAmount).toBe(amount);
    expect(price.segments.map(({ windowName }) => windowName)).toEqual(names);
  });

  // The package covers 19:00 to 20:00, so the billed hour lies wholly in the window at 40,000. It
  // costs 30,000 because the package began in the earlier one.
  test('time after a package may keep the rate of its start', () => {
    const rules = { ...aSnapshot().rules, overtimeRate: 'package_start' };
    const snapshots = [aSnapshot({ ...evening, rules })];
    const session = aSession({ ...fromMinutes(120), mode: 'package', package: aPackage(), snapshots });
    expect(rentalPrice(session).openAmount).toBe(30_000);
  });

  // Attached at minute 30, `whole` reprices the full hour at 20,000, while `from_now` adds half an
  // hour at each rate: 15,000 + 10,000.
  test.each([
    ['whole', 20_000],
    ['from_now', 25_000],
  ])('a member attached half way pays (%s) %i for the hour', (memberAttach, amount) => {
    const session = aSession({
      snapshots: [
        aSnapshot({
          windows: [aWindow('Normal', 30_000, 0, 0, { memberPricePerHour: 20_000 })],
          rules: { ...aSnapshot().rules, memberAttach },
        }),
      ],
      events: [{ type: 'member_changed', at: after(30), member: true }],
    });
    expect(rentalPrice(session).openAmount).toBe(amount);
  });

  // Each minute costs 166 and two thirds. Rounding each segment up would give 501; here the sum is
  // exactly 500, the floors make 498, and the two rupiah left go to the first two segments,
  // because equal fractions keep their order.
  test('only the whole price is rounded up, and the segments share it', () => {
    const minute = (name: string, startMin: number) =>
      aWindow(name, 10_000, 0, 0, { startMin, endMin: startMin + 1 });
    const windows = [minute('a', 1140), minute('b', 1141), minute('c', 1142)];
    const price = rentalPrice(aSession({ ...fromMinutes(3), snapshots: [aSnapshot({ windows })] }));
    expect(price.openAmount).toBe(500);
    expect(price.segments.map(({ amount }) => amount)).toEqual([167, 167, 166]);
  });
});

describe('prepaid time', () => {
  // Open from 10:00 to 20:00, this lot can pay for the first of the two hours played.
  const lot = {
    lotId: 'lot',
    kelasId: 'regular',
    minutesRemaining: 90,
    valueRemaining: 40_000,
    windowStartMin: 600,
    windowEndMin: 1200,
    crossing: 'partial',
  };

  // Using 60 of 90 minutes takes two thirds of the value, 26,666 rounded down. Using up all 45
  // takes the full 40,000, so no remainder is stranded on an empty lot. Day mask 31 sets bits 0 to
  // 4, which leaves Saturday out.
  test.each([
    ['pays the minutes inside its hours', {}, { minutes: 60, value: 26_666 }],
    ['is not used when play leaves its hours', { crossing: 'unusable' }, null],
    ['belongs to one class', { kelasId: 'vip' }, null],
    ['gives its whole value with its last minute', { minutesRemaining: 45 }, { minutes: 45, value: 40_000 }],
    ['holds on its days only', { windowDays: 31 }, null],
  ])('a lot %s', (_, over, used) => {
    const price = rentalPrice(aSession({ ...fromMinutes(120), kuota: [{ ...lot, ...over }] }));
    expect(price.kuotaUsed).toEqual(used ? [{ lotId: 'lot', ...used }] : []);
    // Minutes a lot pays for stay in the billed time but cost nothing, so the open amount is what
    // remains of the 120 at 500 each.
    expect(price.openAmount).toBe((120 - (used?.minutes ?? 0)) * 500);
  });
});

// Added on top, tax is 10% of 100,000 + 5,000. When prices include it, the 105,000 is already the
// total and the tax is taken out of it: base 95,454 and tax 9,546, with the service charge shown
// net as 4,545.
describe('tax', () => {
  test.each([
    [false, { serviceCharge: 5_000, timeTotal: 115_500 }, { base: 105_000, amount: 10_500 }],
    [true, { serviceCharge: 4_545, timeTotal: 105_000 }, { base: 95_454, amount: 9_546 }],
  ])('falls on the service charge too (prices include tax: %s)', (pricesIncludeTax, sums, tax) => {
    const price = rentalPrice(
      aSession({
        snapshots: [
          aSnapshot({
            windows: [aWindow('Normal', 100_000)],
            pricesIncludeTax,
            pajakHiburanBp: 1000,
            serviceOnTime: true,
            serviceChargeBp: 500,
          }),
        ],
      }),
    );
    expect(price).toMatchObject({ ...sums, taxes: [tax] });
  });

  // The hour would normally cost 30,000 and the tea 20,000, so the 40,000 is shared three to two:
  // 24,000 and 16,000. The 11% tax is contained in the tea's share: 16,000 × 11 / 111, rounded to
  // 1,586.
  test('a package price is shared between its time and its food', () => {
    const items = [{ key: 'tea:1', normalAmount: 20_000, taxCode: 'PPN', taxBp: 1100, taxInclusive: true }];
    const price = rentalPrice(
      aSession({
        mode: 'package',
        package: aPackage({ price: 40_000, items }),
        rules: { fnbTaxMode: 'item' },
      }),
    );
    expect(price.packagePart).toEqual({
      price: 40_000,
      timeShare: 24_000,
      items: [{ key: 'tea:1', amount: 16_000, taxCode: 'PPN', taxBp: 1100, taxInclusive: true, tax: 1_586 }],
    });
  });
});

// Unusable terms or an absurd length give `rental_config_invalid`; a history that cannot have
// happened gives `rental_events_invalid`. The huge `until` and minimum must be refused too, since
// time is billed as one entry per minute.
describe('refusals', () => {
  test.each<[string, Partial<RentalSessionInput>]>([
    ['rental_config_invalid', { snapshots: [] }],
    ['rental_config_invalid', { snapshots: [aSnapshot({ windows: [aWindow('Normal', -1)] })] }],
    ['rental_config_invalid', { mode: 'package' }],
    ['rental_config_invalid', { until: START + 1e9 }],
    [
      'rental_config_invalid',
      { snapshots: [aSnapshot({ rules: { ...aSnapshot().rules, minimumMinutes: 1e12 } })] },
    ],
    ['rental_events_invalid', { until: START - 1 }],
    ['rental_events_invalid', { events: [{ type: 'still_playing_confirmed', at: after(61) }] }],
    ['rental_events_invalid', { events: [{ type: 'moved', at: after(1), snapshotIndex: 1 }] }],
    ['rental_events_invalid', { events: [{ type: 'resumed', at: after(1) }] }],
    [
      'rental_events_invalid',
      {
        events: [
          { type: 'paused', at: after(1) },
          { type: 'paused', at: after(2) },
        ],
      },
    ],
  ])('%s for %j', (code, over) => {
    // Callers can tell refusals apart by `code`, so name and code are checked and the message is
    // left free.
    expect(() => rentalPrice(aSession(over))).toThrow(
      expect.objectContaining({ name: 'RentalPriceError', code }),
    );
  });
});
