/*
 * Checks the net top-up for a single session whose guests have eaten, paid ahead or already topped
 * it up. Each case changes one session that lacks 55,000 of its 100,000.
 */
import { expect, test } from 'vitest';
import { rentalMinimumLines } from './minimumLines.ts';

const played = {
  id: 'game',
  minSpend: { amount: 100_000, basis: 'session', nett: false } as const,
  activeSeconds: 3_600,
  timeNet: 45_000,
  timeTax: 4_500,
  pajakHiburanBp: 1_000,
};

// In the case with tax, 60,000 paid ahead counts as 66,000 at 10%, so 44,000 of the 110,000 is
// missing, which is 40,000 net.
test.each([
  ['played and eaten nothing', {}, 0, 55_000],
  ['eaten', {}, 40_000, 15_000],
  ['played by hours that they had paid ahead', { timeNet: 0, prepaidNet: 120_000 }, 0, undefined],
  [
    'played by hours that they had paid ahead with their tax, where the minimum holds it',
    {
      timeNet: 0,
      timeTax: 0,
      prepaidNet: 60_000,
      minSpend: { ...played.minSpend, amount: 110_000, nett: true },
    },
    0,
    40_000,
  ],
  [
    'brought to the minimum by somebody who has left, and eaten since',
    { paid: { net: 55_000, tax: 5_500 } },
    5_000,
    undefined,
  ],
  [
    'played on after somebody had topped it up',
    { timeNet: 30_000, paid: { net: 55_000, tax: 5_500 } },
    0,
    15_000,
  ],
])('guests who have %s', (_what, change, food, net) => {
  // An undefined net means that no line came back at all.
  expect(rentalMinimumLines([{ ...played, ...change }], { net: food, tax: 0 })[0]?.net).toBe(net);
});
