/*
 * Checks how a partial refund divides net, tax and service on a line with promotions, and how
 * further amounts follow it. Worked cases vary one shared line, while the random test refunds a
 * whole line in single units. There each slice is added to the prior amounts before the next call,
 * as the split relies on them to know what is left.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { promoRefundSlice, refundShareAfterPromo } from './promoRefundSlice.ts';

const UNIT = 1_000_000;

/** Three units of 10.000, one of them free, 11 % tax on what was paid. */
const line = {
  lineNet: 30_000,
  lineTax: 2_200,
  lineService: 1_000,
  priorNet: 0,
  priorTax: 0,
  priorService: 0,
  lineQtyMicro: 3 * UNIT,
  alreadyQtyMicro: 0,
  refundQtyMicro: UNIT,
  linePromoNet: 10_000,
  promoTakenNet: 0,
};

// The guest paid 30.000 − 10.000 = 20.000, so a unit of 10.000 without a discount is half of it
// and brings half the tax and service. With 10.000 taken back nothing paid remains in the unit,
// and only its net is returned.
test.each([
  ['a paid unit', {}, { net: 10_000, tax: 1_100, service: 500, last: false }],
  ['the free unit', { promoTakenNet: 10_000 }, { net: 10_000, tax: 0, service: 0, last: false }],
  [
    'the last unit, whatever the promotions',
    { alreadyQtyMicro: 2 * UNIT, priorNet: 12_345, priorTax: 2_300, promoTakenNet: 10_000 },
    { net: 17_655, tax: 0, service: 1_000, last: true },
  ],
  [
    'a take-back beyond what is left',
    { promoTakenNet: 10_000, priorNet: 25_000 },
    { net: 5_000, tax: 0, service: 0, last: false },
  ],
  ['a line that cost nothing', { linePromoNet: 30_000 }, { net: 0, tax: 0, service: 0, last: false }],
  ['no quantity', { refundQtyMicro: 0 }, { net: 0, tax: 0, service: 0, last: false }],
])('%s', (_, fields, slice) => {
  expect(promoRefundSlice({ ...line, ...fields })).toEqual(slice);
});

test('unit by unit the guest gets back exactly what was paid', () => {
  // A net of 1e10 times a million millionths is 1e16, more than a number holds exactly, so this
  // range also tests the big integer arithmetic.
  const amount = fc.integer({ min: 0, max: 1e10 });
  fc.assert(
    fc.property(
      fc.integer({ min: 1, max: 12 }),
      amount,
      fc.integer({ min: 0, max: 100 }),
      (units, lineNet, percent) => {
        const linePromoNet = Math.floor((lineNet * percent) / 100);
        const lineTax = Math.round((lineNet - linePromoNet) * 0.11);
        const prior = { priorNet: 0, priorTax: 0, priorService: 0 };
        let taken = 0;
        for (let unit = 0; unit < units; unit += 1) {
          const isLast = unit === units - 1;
          // Floored parts leave a remainder for the last unit: 10.000 over three units goes as
          // 3.333, 3.333 and 3.334.
          const promoTakenNet = isLast ? linePromoNet - taken : Math.floor(linePromoNet / units);
          const slice = promoRefundSlice({
            ...line,
            ...prior,
            lineNet,
            lineTax,
            linePromoNet,
            promoTakenNet,
            lineQtyMicro: units * UNIT,
            alreadyQtyMicro: unit * UNIT,
          });
          expect(slice.last).toBe(isLast);
          // The discount is subtracted from this net afterwards, so a smaller net would leave the
          // guest owing money for a return.
          if (!isLast) expect(slice.net).toBeGreaterThanOrEqual(promoTakenNet);
          taken += promoTakenNet;
          prior.priorNet += slice.net;
          prior.priorTax += slice.tax;
          prior.priorService += slice.service;
        }
        expect(prior).toEqual({ priorNet: lineNet, priorTax: lineTax, priorService: line.lineService });
      },
    ),
  );
});

// Half of the 20.000 paid is refunded, hence half of 5.000. The last slice is decided before the
// paid amount is looked at, so it returns 4.999 even where promotions covered the line.
test.each([
  ['half of what was paid', {}, 2_500],
  ['no more than is left', { priorGiven: 4_000 }, 1_000],
  ['all that is left, at the end', { lastSlice: true, priorGiven: 1, linePromoNet: 30_000 }, 4_999],
  ['nothing for a free unit', { promoTakenNet: 10_000 }, 0],
  ['nothing when the promotions paid for the line', { linePromoNet: 30_000 }, 0],
])('a further amount: %s', (_, fields, share) => {
  const input = {
    lineAmount: 5_000,
    priorGiven: 0,
    lastSlice: false,
    lineNet: 30_000,
    linePromoNet: 10_000,
    refundedNet: 10_000,
    promoTakenNet: 0,
  };
  expect(refundShareAfterPromo({ ...input, ...fields })).toBe(share);
});
