/*
 * Checks the rounding of seconds to billed minutes, first at the edges of blocks and graces, then
 * by drawing values to show that `rentalNextRiseSec` agrees with `rentalRoundMinutes`.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { rentalNextRiseSec, rentalRoundMinutes } from './rounding.ts';

// A grace delays the bill but is not deducted: by the minute, 301 seconds bill 6 minutes, not 1.
test.each([
  [900, 15, 0, 15],
  [901, 15, 0, 30],
  [1200, 15, 5, 15],
  [1201, 15, 5, 30],
  [300, 1, 5, 0],
  [301, 1, 5, 6],
  [3901, 0, 5, 66],
  [899, 15, 15, 0],
  [900, 15, 15, 15],
])(
  '%i seconds in blocks of %i minutes with %i of grace are %i minutes',
  (seconds, rounding, grace, billed) => {
    expect(rentalRoundMinutes(seconds, rounding, grace)).toBe(billed);
  },
);

test('the minutes grow right after the instant named', () => {
  const rules = [fc.constantFrom(0, 1, 15, 60), fc.constantFrom(0, 5, 60)] as const;
  fc.assert(
    fc.property(fc.nat(9000), fc.nat(90), ...rules, (seconds, ahead, rounding, grace) => {
      // `ahead` stands for a bill above the time played, as a minimum makes it, so at the instant
      // named the rounded minutes may still be lower.
      const billed = rentalRoundMinutes(seconds, rounding, grace) + ahead;
      const at = seconds + rentalNextRiseSec(seconds, rounding, grace, billed);
      expect(rentalRoundMinutes(at, rounding, grace)).toBeLessThanOrEqual(billed);
      expect(rentalRoundMinutes(at + 1, rounding, grace)).toBeGreaterThan(billed);
    }),
  );
});
