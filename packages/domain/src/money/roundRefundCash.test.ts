/*
 * Checks the cash handed over for single refunds, then for whole series that return a sale's cash
 * leg by leg. In a series each call needs the running `priorRounding` and `cashPaidLeft`, since
 * the last refund settles what earlier ones kept back or gave too much.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type RefundCashInput, roundRefundCash } from './roundRefundCash.ts';

const aRefund: RefundCashInput = {
  cashLeg: 12_300,
  cashPaidLeft: 50_000,
  priorRounding: 0,
  outletRounding: 'nearest_500',
  cashRounding: null,
};

// A small leg of 200 rounds to 0 and is raised to a full step. With 300 cash left and 50 kept back
// earlier, that step of 500 is capped at 350. As the last cash, 100 less the 200 given too much is
// below zero, so nothing is handed over.
test.each<[string, Partial<RefundCashInput>, number]>([
  ['as the sale was rounded', {}, 12_500],
  [
    'by the cash policy',
    { outletRounding: 'none', cashRounding: { step: 1_000, direction: 'down' } },
    12_000,
  ],
  ['not at all', { outletRounding: null }, 12_300],
  ['to one step when it is small', { cashLeg: 200 }, 500],
  [
    'to one step of the cash policy',
    { cashLeg: 200, outletRounding: null, cashRounding: { step: 1_000, direction: 'down' } },
    1_000,
  ],
  ['within the cash paid', { cashLeg: 200, cashPaidLeft: 300, priorRounding: 50 }, 350],
  ['with what earlier refunds kept, as the last', { cashPaidLeft: 12_300, priorRounding: 300 }, 12_600],
  ['less what earlier refunds gave too much', { cashLeg: 100, cashPaidLeft: 100, priorRounding: -200 }, 0],
])('rounds refunded cash %s', (_, refund, handOver) => {
  const input = { ...aRefund, ...refund };
  expect(roundRefundCash(input)).toEqual({ handOver, rounding: input.cashLeg - handOver });
});

test('hands nothing over without a cash leg', () => {
  // Returns before any rounding, so an empty leg neither gets a whole step nor pays out the 300
  // kept back earlier.
  expect(roundRefundCash({ ...aRefund, cashLeg: 0, priorRounding: 300 })).toEqual({
    handOver: 0,
    rounding: 0,
  });
});

test('refunds of a sale never hand over more than was paid, and all of it in the end', () => {
  // Legs are at least 1, so only the final one uses up the cash left and settles.
  const legs = fc.array(fc.integer({ min: 1, max: 100_000 }), { minLength: 1, maxLength: 20 });
  const rounding = fc.record({
    outletRounding: fc.constantFrom('none' as const, 'nearest_100' as const, 'nearest_500' as const),
    cashRounding: fc.option(
      fc.record({
        step: fc.constantFrom(0, 100, 1_000),
        direction: fc.constantFrom('up' as const, 'down' as const, 'nearest' as const),
      }),
    ),
  });
  fc.assert(
    fc.property(legs, rounding, (cashLegs, rules) => {
      const paid = cashLegs.reduce((sum, leg) => sum + leg, 0);
      let cashPaidLeft = paid;
      let priorRounding = 0;
      let handedOver = 0;
      for (const cashLeg of cashLegs) {
        const cash = roundRefundCash({ cashLeg, cashPaidLeft, priorRounding, ...rules });
        handedOver += cash.handOver;
        priorRounding += cash.rounding;
        cashPaidLeft -= cashLeg;
        // Two legs of 200 at nearest_500 show the cap: the first hands over 400, not 500, and the
        // second nothing.
        expect(handedOver).toBeLessThanOrEqual(paid);
      }
      expect(handedOver).toBe(paid);
    }),
  );
});
