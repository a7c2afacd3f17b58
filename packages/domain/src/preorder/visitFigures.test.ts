/*
 * Checks what a customer pays now for goods taken along plus goods ordered ahead, and how that sum
 * is rounded in cash. The first table compares the money due now with the rest; the later cases
 * hand planVisitPayment parts already worked out and look at where the rounding lands.
 */
import { expect, test } from 'vitest';
import { planVisitPayment, visitFigures } from './visitFigures.ts';

const HALF = { dp_default_kind: 'pct', dp_default_value: 5_000, min_deposit_bp: 2_000 } as const;
const ahead = (...bills: [number, 'full' | 'deposit' | 'pickup'][]) =>
  bills.map(([bill, payTiming]) => ({ bill, payTiming }));

// Half of 130_000 is 65_000, and the sale of 12_000 makes it 77_000; a deposit of 999_999 is cut
// to the 50_001 that both things cost.
test.each([
  ['half of the shirts, and the water', 12_000, null, ahead([130_000, 'deposit']), 77_000, 65_000],
  ['one in full, one later', null, null, ahead([65_000, 'full'], [35_000, 'pickup']), 65_000, 35_000],
  ['no more than they cost', null, 999_999, ahead([50_000, 'deposit'], [1, 'deposit']), 50_001, 0],
])('takes %s', (_, sale, deposit, goods, paidNow, rest) => {
  expect(visitFigures({ sale, deposit, ahead: goods, settings: HALF })).toMatchObject({ paidNow, rest });
});

// A part equal to its bill counts as paid in full, and the last such part takes the rounding
// unless a sale can: 10_020 + 72_150 is 82_170, so the sale takes the 30 and the part gets 0.
test.each([
  ['alone', null, [72_150], [72_150], 100, 72_200, [50]],
  ['of a kitchen, to 500', null, [72_450], [72_450], 500, 72_500, [50]],
  ['beside a deposit', null, [72_150, 30_000], [72_150, 60_000], 100, 102_200, [50, 0]],
  ['beside goods that go home', 10_020, [72_150], [72_150], 100, 82_200, [0]],
])('who pays in full owes nothing: %s', (_, sale, parts, bills, cashStep, total, rounded) => {
  const rounding = { outlet: 'none', cashStep, cashDirection: 'nearest' } as const;
  const plan = planVisitPayment({ sale, parts, bills, settings: null, rounding, isCash: true });
  expect(plan).toMatchObject({ total, rounded });
  expect(plan.parts[0]).toBe(bills[0]! + rounded[0]!);
});

test('rounds cash once for all of it, and nothing else', () => {
  const about = {
    sale: 10_050,
    parts: [20_020],
    bills: [40_040],
    settings: HALF,
    rounding: { outlet: 'none', cashStep: 100, cashDirection: 'nearest' } as const,
  };
  expect(planVisitPayment({ ...about, isCash: true }).total).toBe(30_100);
  expect(planVisitPayment({ ...about, isCash: false }).total).toBe(30_070);
});
