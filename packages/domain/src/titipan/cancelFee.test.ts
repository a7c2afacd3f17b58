/*
 * Follows a cancellation fee from its cap, less compensation, through charges, tax and rounding to
 * what goes back or is still due, and by which way. Each case overrides a plain order of 80,000
 * without charges.
 */
import { expect, test } from 'vitest';
import { type CancellableOrder, cancelMoney, feeCap, feeGrossOf, handBackWay, netFee } from './cancelFee.ts';

const order = (about: Partial<CancellableOrder> = {}): CancellableOrder => ({
  bill: { subtotal: 80_000 },
  service_charge_bp: 0,
  ppn_bp: 0,
  stacked_pb1_bp: 0,
  ppn_on_service_charge: null,
  rounding_step: 0,
  paid_minor: 0,
  ...about,
});
const fixed = { cancel_fee_kind: 'fixed', cancel_fee_value: 20_000 } as const;
const issues = (compensation_minor: number) => ({ issues: [{ compensation_minor }] });

test.each([
  [fixed, 20_000],
  [{ cancel_fee_kind: 'percent', cancel_fee_value: 2_500 } as const, 20_000],
  [
    { cancel_fee_kind: 'percent', cancel_fee_value: 2_500, ppn_bp: 1_100, prices_hold_tax: true } as const,
    22_200,
  ],
  [{ ...fixed, pindahan: true }, 0],
  [{ cancel_fee_value: 20_000 }, 0],
  [{ ...fixed, ...issues(5_000) }, 15_000],
  [{ ...fixed, ...issues(25_000) }, 0],
  [{ ...fixed, ...issues(-5_000) }, 20_000],
])('%j may cost %i at most', (about, most) => {
  // The cap itself is passed as the wish, so only compensation can lower the result. A quarter of
  // 80,000 is 20,000; where prices hold 11% tax it is a quarter of 88,800, so 22,200.
  expect(netFee(order(about), feeCap(order(about)))).toBe(most);
});

test('the fee bears what a sale bears, and what was paid beyond it goes back', () => {
  const taxed = { ...fixed, ppn_bp: 1_100, service_charge_bp: 500, rounding_step: 100 };
  // 20,000 plus 2,200 tax, 1,000 service and 110 tax on that service makes 23,310, rounded to
  // 23,300.
  expect(feeGrossOf(order(taxed), 20_000)).toBe(23_300);
  expect(feeGrossOf(order({ ...taxed, ppn_on_service_charge: false, rounding_step: 0 }), 20_000)).toBe(
    23_200,
  );
  expect(feeGrossOf(order({ ...fixed, ppn_bp: 1_100, prices_hold_tax: true }), 20_000)).toBe(20_000);
  // The price already holds its tax, so service and the tax on it together add just 5% of 100,000.
  expect(feeGrossOf(order({ ...taxed, prices_hold_tax: true, rounding_step: 0 }), 100_000)).toBe(105_000);
  expect(cancelMoney(order({ ...taxed, paid_minor: 50_000 }), 20_000)).toMatchObject({
    back: 26_700,
    due: 0,
  });
  // feeTax is all that comes on top of the fee, service charge and rounding included.
  expect(cancelMoney(order(taxed), 20_000)).toMatchObject({ back: 0, due: 23_300, feeTax: 3_300 });
  expect(cancelMoney(order({ paid_minor: 50_000 }), 0)).toMatchObject({ back: 50_000, feeGross: 0 });
});

test('cash goes back where cash came in', () => {
  // An unknown cash amount counts as cash; a known one has to cover the whole 26,700.
  expect([undefined, 30_000, 0].map((paid_cash_minor) => handBackWay({ paid_cash_minor }, 26_700))).toEqual([
    'cash',
    'cash',
    'transfer',
  ]);
});
