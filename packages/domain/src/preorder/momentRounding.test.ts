/*
 * Checks the range test for adjustments twice: against hand-picked limits on both sides of zero,
 * and against what `roundMoment` really produces, so that the two can't drift apart.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type MomentRounding, momentRoundingInRange, roundMoment } from './momentRounding.ts';

const byStep = (cashStep: number, cashDirection: MomentRounding['cashDirection']): MomentRounding => ({
  outlet: 'none',
  cashStep,
  cashDirection,
});
/**
 * The cash step and direction are there to be ignored: -249 passes although the cash direction is
 * 'up'.
 */
const nearest500: MomentRounding = { outlet: 'nearest_500', cashStep: 100, cashDirection: 'up' };

// An exact half goes up, so 250 fits a step of 500 and -250 doesn't; a step of 0 leaves room for
// no adjustment but 0.
test.each<[number, MomentRounding, boolean]>([
  [0, byStep(0, 'nearest'), true],
  [1, byStep(0, 'nearest'), false],
  [99, byStep(100, 'up'), true],
  [100, byStep(100, 'up'), false],
  [-1, byStep(100, 'up'), false],
  [-99, byStep(100, 'down'), true],
  [1, byStep(100, 'down'), false],
  [250, nearest500, true],
  [251, nearest500, false],
  [-249, nearest500, true],
  [-250, nearest500, false],
])('an adjustment of %i under %o: %s', (adjustment, rounding, inRange) => {
  expect(momentRoundingInRange(adjustment, rounding)).toBe(inRange);
});

test('accepts whatever the rounding itself makes', () => {
  const roundings = fc.record<MomentRounding>({
    outlet: fc.constantFrom('none', 'nearest_100', 'nearest_500'),
    cashStep: fc.constantFrom(0, 1, 25, 100, 1_000),
    cashDirection: fc.constantFrom('up', 'down', 'nearest'),
  });
  fc.assert(
    fc.property(fc.nat(10_000_000), roundings, (amount, rounding) => {
      expect(momentRoundingInRange(roundMoment(amount, rounding) - amount, rounding)).toBe(true);
    }),
  );
});
