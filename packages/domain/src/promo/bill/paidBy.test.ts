/*
 * Checks that an offer tied to some ways of paying holds or falls with the tenders, tips included.
 * A table fixes single cases for a QRIS offer; a property test then plays a till that takes part
 * payments and asks for the rest, and compares that with what the finished tenders give. Both send
 * the tenders through waysToPay before the promotions are worked out.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../../money/amounts.ts';
import { aContext, aLine } from '../engine/bill.fixture.ts';
import { type GivenPromotion, NO_WAYS, type PaidPart, waysToPay, waysWithRest } from './paidBy.ts';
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
/**
 * The discount alone, not the total due: the lines come to 78_000, so 15 percent is 11_700.
 */
const off = (given: GivenPromotion, paidBy?: readonly PaidPart[], tip = 0) =>
  promotionsOfBill(lines, [given], { ...aContext(), paidBy, tip }).result.totalGross;
const qris = offer('qris', { percent: 15 }, ['qris']);
const pay = (method: string, amount = 10_000) => ({ method, amount });

// Vouchers, points and tenders of 0 are dropped before the offer is judged, so a voucher alone
// counts like no answer yet. The 3_000 in cash beside a code is covered by the tip, but 81_000 in
// cash is far more than the tip and ends the offer.
test.each([
  ['nobody has said how', [], 11_700],
  ['a code on the counter', [pay('qris')], 11_700],
  ['a code on the screen, and a voucher', [pay('voucher'), pay('qris_dynamic')], 11_700],
  ['a voucher alone', [pay('voucher'), pay('cash', 0)], 11_700],
  ['a code and notes', [pay('qris'), pay('cash')], 0],
  ['notes', [pay('cash')], 0],
  ['a code and points', [pay('loyalty_points'), pay('qris')], 11_700],
  ['a code, and a note on the table', [pay('qris', 66_300), pay('cash', 3_000)], 11_700, 3_000],
  ['notes, of which some are a tip', [pay('cash', 81_000)], 0, 3_000],
])('an offer for QRIS, paid by %s', (_, tenders, expected, tip = 0) => {
  expect(off(qris, waysToPay(tenders), tip)).toBe(expected);
  // A promised offer ignores the ways of paying, so even notes keep the full 11_700.
  expect(off({ ...qris, isPromised: true }, waysToPay(tenders))).toBe(11_700);
});

test('whatever the till asks for, by any ways in any order, is what the server works out from the tenders', () => {
  const methods = ['cash', 'qris', 'qris_dynamic', 'edc_card', 'ewallet_gopay', ...NO_WAYS];
  const method = fc.constantFrom(...methods);
  // An empty list of ways stands for an offer that asks for no way at all.
  const cases = fc.record({
    percent: fc.integer({ min: 1, max: 100 }),
    ways: fc.subarray(['cash', 'qris', 'edc_card']),
    isPromised: fc.boolean(),
    tip: fc.constantFrom(0, 500, 3_000, 10_000, 90_000),
    wanted: method,
    earlier: fc.array(fc.record({ method, share: fc.double({ min: 0, max: 0.6, noNaN: true }) }), {
      maxLength: 3,
    }),
  });
  fc.assert(
    fc.property(cases, ({ percent, ways, isPromised, tip, wanted, earlier }) => {
      const given = { ...offer('any', { percent }, ways), isPromised };
      // The tip is added to what is due and also passed on to the offers, since it decides how
      // much may be paid otherwise without ending them.
      const dueBy = (paid: readonly PaidPart[]) => 78_000 + tip - off(given, waysToPay(paid), tip);
      const parts: PaidPart[] = [];
      for (const { method, share } of earlier) {
        // What is due is worked out anew for each part, because an earlier part may have ended the
        // offer and raised the sum.
        const left =
          dueBy(waysWithRest(parts, method, dueBy)) - addAmounts(parts.map(({ amount }) => amount));
        if (left > 0) parts.push({ method, amount: Math.floor(left * share) });
      }
      const asked = dueBy(waysWithRest(parts, wanted, dueBy));
      const left = asked - addAmounts(parts.map(({ amount }) => amount));
      // When left is 0 or less, waysToPay drops this tender, so the offers are judged by the
      // earlier parts alone.
      const booked = dueBy([...parts, { method: wanted, amount: left }]);
      // Where nothing is left to pay by that way, nobody pays more for having wanted it.
      if (left > 0) expect(booked).toBe(asked);
      else expect(booked).toBeLessThanOrEqual(asked);
    }),
  );
});
