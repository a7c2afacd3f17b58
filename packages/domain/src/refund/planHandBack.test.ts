/*
 * Plans how money paid beyond a bill goes back, then replans it for the cash a guest really took.
 * Each leg is compared by the payment it comes from, the method it leaves by and its amount.
 */
import { expect, test } from 'vitest';
import { handedBackAs, planHandBack } from './planHandBack.ts';
import type { PaidOrder } from './previewRefundTenders.ts';

type Paid = Record<string, number>;
/**
 * The method doubles as the payment's id, so a leg such as qris to cash shows both where money
 * came from and how it leaves.
 */
const paidBy = (paid: Paid, open_debt_amount = 0): PaidOrder => ({
  open_debt_amount,
  payments: Object.entries(paid).map(([method, amount], at) => ({
    id: method,
    method,
    amount,
    refunded: 0,
    processed_at: `2026-05-01T12:0${at}:00Z`,
  })),
});
const coins = { outletRounding: 'nearest_100', cashRounding: null } as const;
type Legs = [from: string, method: string, amount: number][];

// Of 15,345, the balance takes its 12,345 and the other 3,000, paid by qris, leaves as cash. In
// the last row the leg keeps 20,345 while only 20,300 is handed over.
test.each<[string, PaidOrder, number, Legs, number]>([
  ['notes for notes', paidBy({ cash: 40_000 }), 18_000, [['cash', 'cash', 18_000]], 18_000],
  [
    'a balance is filled before any money moves',
    paidBy({ qris: 20_000, stored_value: 12_345 }),
    15_345,
    [
      ['stored_value', 'stored_value', 12_345],
      ['qris', 'cash', 3_000],
    ],
    3_000,
  ],
  [
    'no cash for points, vouchers or what is still owed',
    paidBy({ loyalty_points: 5_000, voucher: 5_000, tab: 5_000, stamp_card_reward: 5_000 }, 5_000),
    20_000,
    [
      ['tab', 'tab', 5_000],
      ['stamp_card_reward', 'stamp_card_reward', 5_000],
      ['loyalty_points', 'loyalty_points', 5_000],
      ['voucher', 'voucher', 5_000],
    ],
    0,
  ],
  ['only coins that there are', paidBy({ qris: 20_345 }), 20_345, [['qris', 'cash', 20_345]], 20_300],
])('%s', (_name, ahead, amount, legs, handOver) => {
  const { plan, cash } = planHandBack(ahead, amount, coins);
  expect(plan.map((leg) => [leg.paymentId, leg.method, leg.amount])).toEqual(legs);
  expect(cash.handOver).toBe(handOver);
});

// Cash legs use up the given sum first. Of 25,000 they take 10,000, the other 15,000 comes out of
// the balance's 20,000, and 5,000 still goes back onto it.
test.each<[given: number, legs: Legs]>([
  [
    10_000,
    [
      ['stored_value', 'stored_value', 20_000],
      ['cash', 'cash', 10_000],
    ],
  ],
  // More than there was in money: the balance gets only the rest.
  [
    25_000,
    [
      ['stored_value', 'stored_value', 5_000],
      ['stored_value', 'cash', 15_000],
      ['cash', 'cash', 10_000],
    ],
  ],
  // Too little: the rest of the money is still there.
  [
    4_000,
    [
      ['stored_value', 'stored_value', 20_000],
      ['cash', 'cash', 4_000],
    ],
  ],
])('of 30.000 back, the guest has left with %i in cash', (given, legs) => {
  const planned = planHandBack(paidBy({ cash: 10_000, stored_value: 20_000 }), 30_000, coins);
  const { plan, cash } = handedBackAs(planned, given);
  expect(plan.map((leg) => [leg.paymentId, leg.method, leg.amount])).toEqual(legs);
  expect(cash).toEqual({ handOver: given, rounding: 0 });
});
