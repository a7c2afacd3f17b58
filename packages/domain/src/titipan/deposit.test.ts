/*
 * Checks the deposit that is proposed, the limits on a typed one, what is still missing and the
 * amounts offered as choices. Settings go through depositPolicy first, so its defaults are tested
 * along: half the total, in steps of at least 1,000.
 */
import { expect, test } from 'vitest';
import {
  depositChoices,
  depositMissing,
  depositPolicy,
  fittingDeposit,
  minDeposit,
  proposedDeposit,
} from './deposit.ts';

test.each([
  [{}, 0, 72_800, 37_000],
  [{}, 0, 55_500, 28_000],
  [{}, 5_000, 72_800, 40_000],
  [{}, 0, 700, 700],
  [{ dp_default_kind: 'fixed', dp_default_value: 50_000 } as const, 0, 37_800, 37_800],
  [{ dp_default_kind: 'none' } as const, 0, 72_800, 0],
  [{ dp_default_kind: 'none', min_deposit_bp: 2_500 } as const, 0, 72_800, 19_000],
])('settings %j and cash in steps of %i propose for %i a deposit of %i', (settings, step, total, deposit) => {
  // Half of 72,800 is 36,400, rounded up to 37,000, or to 40,000 in steps of 5,000. The total caps
  // it last, so 700 stays 700.
  expect(proposedDeposit(total, depositPolicy(settings, step))).toBe(deposit);
});

test('a typed deposit follows the ticket: never above the total, never below the least', () => {
  const policy = depositPolicy({ min_deposit_bp: 5_000 });
  const fit = (typed: number | null, total: number) => fittingDeposit(typed, total, policy);
  // A typed amount is raised to the exact least of 36,400, not to a round step; only the proposal
  // for null is rounded.
  expect([fit(50_000, 72_800), fit(50_000, 37_800), fit(10_000, 72_800), fit(null, 72_800)]).toEqual([
    50_000, 37_800, 36_400, 37_000,
  ]);
  expect(fittingDeposit(10_000, 72_800, depositPolicy({ cashier_may_change_dp: false }))).toBe(37_000);
  expect(minDeposit(0, policy)).toBe(0);
});

test('what is missing of an agreed deposit', () => {
  const policy = depositPolicy({ min_deposit_bp: 2_500 });
  const missing = (payTiming: string, paid: number) =>
    depositMissing({ payTiming, total: 100_000, paid }, policy);
  // Before any payment the full proposal of 50,000 is wanted. Once something is paid the least of
  // 25,000 is enough, so 10,000 leaves 15,000 missing.
  expect([missing('deposit', 0), missing('deposit', 10_000), missing('deposit', 25_000)]).toEqual([
    50_000, 15_000, 0,
  ]);
  expect(missing('pickup', 0)).toBe(0);
});

test('round amounts to choose from', () => {
  const amounts = (of: Parameters<typeof depositChoices>[0]) =>
    depositChoices(of).map(({ amount, ok }) => [amount, ok]);
  // A quarter lies below the least of 30,000: it is still listed, but not ok.
  expect(amounts({ max: 100_000, min: 30_000, step: 1_000 })).toEqual([
    [25_000, false],
    [50_000, true],
    [75_000, true],
    [100_000, true],
  ]);
  // A least of 0 doesn't make an amount of 0 a valid choice.
  expect(amounts({ max: 0, min: 0, step: 1_000 }).some(([, ok]) => ok)).toBe(false);
});
