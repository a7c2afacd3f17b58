/*
 * Follows the money in a package: its price spread over the contents, the amount each sold unit
 * was paid with, the value each used session takes out, and the ledger entries that give a session
 * back.
 */
import { expect, test } from 'vitest';
import { paketContentValues, paketLotUnitValues, paketReversePlan, paketUseValue } from './paketValues.ts';

// Weights are sessions times normal price, here 300_000 and 250_000, so 500_000 splits into
// 272_727 and 227_273. When no content has a price, the sessions themselves are the weights.
test.each([
  [
    'normal prices',
    500_000,
    [
      [10, 30_000],
      [5, 50_000],
    ],
    [272_727, 227_273],
  ],
  [
    'sessions without prices',
    100,
    [
      [2, 0],
      [1, 0],
    ],
    [67, 33],
  ],
  [
    'nothing without sessions',
    100,
    [
      [0, 30_000],
      [0, 50_000],
    ],
    [0, 0],
  ],
  [
    'nothing of a free package',
    0,
    [
      [10, 30_000],
      [5, 50_000],
    ],
    [0, 0],
  ],
])('spreads a package by %s', (_, price, rows, values) => {
  const contents = rows.map(([sessions, normalPrice]) => ({
    sessions: sessions!,
    normalPrice: normalPrice!,
  }));
  expect(paketContentValues(price, contents)).toEqual(values);
});

test('each package sold is worth what was paid for it', () => {
  const line = { units: 1, lineDiscount: 0, paket: false };
  const lines = [
    { ...line, id: 'gym', units: 2, subtotal: 200_001, lineDiscount: 20_001, paket: true },
    { ...line, id: 'trial', units: 0, subtotal: 10_000, fixed: true, paket: true },
    { ...line, id: 'water', subtotal: 20_000 },
  ];
  // Each gym unit is worth 90_000 after the line discount. The promo takes 5_000 off one, and the
  // bill discount 8_750 off each, which leaves 76_250 and 81_250. The trial is fixed and keeps
  // 10_000, with its 0 units counted as one.
  const promos = [{ amount: 5_000, covers: [{ id: 'gym', units: 1 }] }];
  const values = paketLotUnitValues(lines, 19_500, promos);
  expect(Object.fromEntries(values)).toEqual({ gym: [76_250, 81_250], trial: [10_000] });
});

// The first use takes 100 less the 66 that two thirds come to, cut down, so 34; the 66 left then
// give 33 twice.
test('sessions used one by one empty the package, the larger values first', () => {
  let left = 100;
  const used = [3, 2, 1, 0].map((sessions) => {
    const value = paketUseValue(left, sessions);
    left -= value;
    return value;
  });
  expect(used).toEqual([34, 33, 33, 0]);
});

// The status is looked at before `settle`, so a refunded package expires the session even when
// settling is asked for. Settling moves no session, only the value.
test.each([
  ['active', false, []],
  ['active', true, [{ kind: 'use', sessions: 0, value: -25_000, settles: true }]],
  ['refunded', true, [{ kind: 'expire', sessions: -1, value: -25_000 }]],
  ['expired', false, [{ kind: 'expire', sessions: -1, value: -25_000 }]],
])('gives a session back to a package that is %s (settled: %s)', (status, settle, then) => {
  const back = { kind: 'reverse', sessions: 1, value: 25_000 };
  expect(paketReversePlan(status, settle, 25_000)).toEqual([back, ...then]);
});
