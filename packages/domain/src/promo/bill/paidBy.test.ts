import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aContext, aLine } from '../engine/bill.fixture.ts';
import { type GivenPromotion, waysToPay } from './paidBy.ts';
import { promotionsOfBill } from './promotionsOfBill.ts';

const lines = [
  aLine({ id: 'latte', unitGross: 28_000, qty: 2 }),
  aLine({ id: 'bun', unitGross: 22_000, qty: 1 }),
];
const offer = (id: string, value: object, payment_method: string[] = []): GivenPromotion => ({
  promotion: {
    id,
    kind: 'percent_off',
    value: { ...value },
    scope: 'order',
    conditions: { payment_method },
    order_types: [],
    valid_from: null,
    valid_to: null,
    requires_member: false,
    requires_coupon_code: false,
    cap_exhausted: '',
    is_exclusive: false,
    archived_at: null,
    created_at: '',
  },
});
const off = (given: GivenPromotion, paidBy?: readonly string[]) =>
  promotionsOfBill(lines, [given], { ...aContext(), paidBy }).result.totalGross;
const qris = offer('qris', { percent: 15 }, ['qris']);
const pay = (method: string, amount = 10_000) => ({ method, amount });

test.each([
  ['nobody has said how', [], 11_700],
  ['a code on the counter', [pay('qris')], 11_700],
  ['a code on the screen, and a voucher', [pay('voucher'), pay('qris_dynamic')], 11_700],
  ['a voucher alone', [pay('voucher'), pay('cash', 0)], 11_700],
  ['a code and notes', [pay('qris'), pay('cash')], 0],
  ['notes', [pay('cash')], 0],
])('an offer for QRIS, paid by %s', (_, tenders, expected) => {
  expect(off(qris, waysToPay(tenders))).toBe(expected);
  expect(off({ ...qris, isPromised: true }, waysToPay(tenders))).toBe(11_700);
});

test('whatever the till asks for, by any ways in any order, is what the server works out from the tenders', () => {
  const methods = [
    'cash',
    'qris',
    'qris_dynamic',
    'edc_card',
    'ewallet_gopay',
    'voucher',
    'stamp_card_reward',
  ];
  const method = fc.constantFrom(...methods);
  const anOffer = fc.record({
    percent: fc.integer({ min: 1, max: 100 }),
    for: fc.subarray(['cash', 'qris', 'edc_card']),
  });
  fc.assert(
    fc.property(
      anOffer,
      method,
      fc.array(method, { maxLength: 3 }),
      fc.boolean(),
      (rule, wanted, earlier, isPromised) => {
        const given = { ...offer('any', { percent: rule.percent }, rule.for), isPromised };
        const total = 78_000;
        // The sheet knows by what they want to pay, and asks for what that leaves.
        const asked = total - off(given, waysToPay([...earlier, wanted].map((each) => pay(each, 1))));
        const parts = earlier.map((each, at) => pay(each, at < asked ? 1 : 0));
        const left = asked - parts.reduce((sum, { amount }) => sum + amount, 0);
        const booked = total - off(given, waysToPay([...parts, pay(wanted, left)]));
        // Where nothing is left to pay by that way, nobody pays more for having wanted it.
        if (left > 0) expect(booked).toBe(asked);
        else expect(booked).toBeLessThanOrEqual(asked);
      },
    ),
    { seed: 97 },
  );
});
