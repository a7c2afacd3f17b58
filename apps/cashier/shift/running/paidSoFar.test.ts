/*
 * Checks with one breakdown that only cash and QRIS count as received.
 */
import { expect, test } from 'vitest';
import { paidSoFar } from './paidSoFar';

test('what a balance or a tab has paid stands apart from the money that came in', () => {
  const payment_breakdown = {
    cash: 894_500,
    stored_value: 97_500,
    qris_static: 20_000,
    tab: 30_000,
    card: 0,
  };
  const { received, money, other } = paidSoFar({ payment_breakdown, custom_methods: [] });
  // 894,500 in cash + 20,000 by QRIS; the card line of 0 is dropped.
  expect(received).toBe(914_500);
  expect([money, other].map((lines) => lines.map(({ method }) => method))).toEqual([
    ['cash', 'qris_static'],
    ['stored_value', 'tab'],
  ]);
});
