import { expect, test } from 'vitest';
import { type PaidOrder, previewRefundCash, previewRefundTenders } from './previewRefundTenders.ts';

type Payment = PaidOrder['payments'][number];
const paid = (method: string, amount: number, refunded = 0): Payment => ({
  id: method,
  method,
  amount,
  refunded,
  processed_at: '2026-05-01T12:00:00Z',
});

test.each<[string, Payment[], number, number, [string, string, number][]]>([
  [
    'cash first of what was paid at once',
    [paid('qris', 40_000), paid('cash', 40_000)],
    0,
    50_000,
    [
      ['rail', 'cash', 40_000],
      ['rail', 'qris', 10_000],
    ],
  ],
  [
    'off the debt before any money moves',
    [paid('cash', 30_000), paid('tab', 50_000)],
    50_000,
    80_000,
    [
      ['bon', 'tab', 50_000],
      ['rail', 'cash', 30_000],
    ],
  ],
  [
    'a debt that was settled meanwhile comes back in cash',
    [paid('tab', 50_000)],
    20_000,
    50_000,
    [
      ['bon', 'tab', 20_000],
      ['rail', 'cash', 30_000],
    ],
  ],
  [
    'balance to balance, as far as it isn’t back yet',
    [paid('stored_value', 30_000, 10_000), paid('cash', 5_000)],
    0,
    25_000,
    [
      ['saldo', 'stored_value', 20_000],
      ['rail', 'cash', 5_000],
    ],
  ],
])('%s', (_name, payments, open_debt_amount, amount, legs) => {
  const plan = previewRefundTenders({ payments, open_debt_amount }, amount);
  expect(plan.map((leg) => [leg.kind, leg.method, leg.amount])).toEqual(legs);
});

test.each([
  [
    'the service that stamps have paid',
    true,
    60_000,
    [
      ['stamp', 50_000],
      ['rail', 10_000],
    ],
  ],
  ['a towel beside it', false, 20_000, [['rail', 20_000]]],
  [
    'more than came as money',
    false,
    45_000,
    [
      ['stamp', 15_000],
      ['rail', 30_000],
    ],
  ],
])('of what stamps and money have paid, %s goes back the way it was paid', (_, isStamped, amount, legs) => {
  const payments = [paid('stamp_card_reward', 50_000), paid('cash', 30_000)];
  const plan = previewRefundTenders({ payments, open_debt_amount: 0 }, amount, isStamped);
  expect(plan.map((leg) => [leg.kind, leg.amount])).toEqual(legs);
});

test('cash is rounded to what the drawer has, and the last refund makes up for it', () => {
  const rule = { outletRounding: 'nearest_100', cashRounding: null } as const;
  const handOver = (refunded: number, kept: number, amount: number) => {
    const order = {
      payments: [paid('cash', 24_690, refunded)],
      open_debt_amount: 0,
      refund_cash_rounding_minor: kept,
    };
    return previewRefundCash(order, previewRefundTenders(order, amount), rule);
  };
  expect(handOver(0, 0, 12_345)).toEqual({ handOver: 12_300, rounding: 45 });
  expect(handOver(12_345, 45, 12_345)).toEqual({ handOver: 12_390, rounding: -45 });
});
