/*
 * Pins how much of a weighed item an amount of money buys, first with worked cases and then with
 * random input. The random part checks both sides of the limit: the line fits, and one step more
 * doesn't.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { lineGrossMinor } from './lineTotals.ts';
import { weighedQtyForAmount } from './weighedQtyForAmount.ts';

// In thousandths, 50_000 at 80_000 per unit gives floor((100_001 × 1_000 − 1) / 160_000) = 625
// steps, so 0.625. An add-on is taken off the amount first, and an amount that only covers the
// add-on buys nothing.
test.each([
  [{ amountMinor: 50_000, perUnitMinor: 12_500, decimals: 1 }, [4, 50_000, null]],
  [{ amountMinor: 20_000, perUnitMinor: 15_000, addOnMinor: 2_000, decimals: 1 }, [1.2, 20_000, null]],
  [{ amountMinor: 20_000, perUnitMinor: 15_000, addOnMinor: 2_000 }, [1, 17_000, null]],
  [{ amountMinor: 50_000, perUnitMinor: 80_000, decimals: 3 }, [0.625, 50_000, null]],
  [{ amountMinor: 50_000, perUnitMinor: 12_500, decimals: 1, maxQty: 2.3 }, [2.3, 28_750, 'cap']],
  [{ amountMinor: 50_000, perUnitMinor: 12_500, maxQty: 0 }, [0, 0, 'cap']],
  [{ amountMinor: 1_000, perUnitMinor: 12_500, decimals: 1 }, [0, 0, null]],
  [{ amountMinor: 2_000, perUnitMinor: 12_500, addOnMinor: 2_000 }, [0, 0, null]],
  [{ amountMinor: 50_000, perUnitMinor: 0 }, [0, 0, null]],
  [{ amountMinor: 50_000.5, perUnitMinor: 12_500 }, [0, 0, null]],
])('%j buys %j', (input, [qty, lineMinor, limitedBy]) => {
  expect(weighedQtyForAmount(input)).toEqual({ qty, lineMinor, limitedBy });
});

test('buys the most whose line still fits the amount', () => {
  const input = fc.record({
    amountMinor: fc.integer({ min: 1, max: 1e9 }),
    perUnitMinor: fc.integer({ min: 1, max: 1e6 }),
    decimals: fc.constantFrom(0, 1),
  });
  fc.assert(
    fc.property(input, ({ amountMinor, perUnitMinor, decimals }) => {
      const { qty, lineMinor } = weighedQtyForAmount({ amountMinor, perUnitMinor, decimals });
      const steps = decimals === 1 ? 10 : 1;
      // Rounding to whole steps first keeps a floating-point error in the product from shifting
      // the next step.
      const oneStepMore = (Math.round(qty * steps) + 1) / steps;
      expect(lineMinor).toBeLessThanOrEqual(amountMinor);
      expect(lineGrossMinor(perUnitMinor, oneStepMore)).toBeGreaterThan(amountMinor);
    }),
  );
});
