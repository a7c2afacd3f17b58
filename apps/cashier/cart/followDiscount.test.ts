import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { type Cart, emptyCart } from './cart';
import { followDiscount } from './followDiscount';

const tenth = { amount: 5_200, reason: 'Tetangga', rule: { kind: 'percent' as const, value: '10' } };
const croissants = (qty: number, more: Partial<Cart> = {}) =>
  followDiscount({
    ...emptyCart,
    order: [aCartLine({ price: 26_000, qty })],
    discount: tenth,
    ...more,
  }).discount?.amount;

test('a tenth stays a tenth while the order changes, until a guest has paid a part', () => {
  expect(croissants(4)).toBe(10_400);
  expect(croissants(1)).toBe(2_600);
  expect(croissants(4, { paidToDate: 10_000 })).toBe(5_200);
  // A deposit came before they had heard any price.
  const deposit = {
    id: '1',
    method: 'cash',
    amount: 10_000,
    refunded: 0,
    processed_at: '',
    before_bill: true,
  };
  const paidAhead = { open_debt_amount: 0, payments: [deposit] };
  expect(croissants(4, { paidToDate: 10_000, paidAhead })).toBe(10_400);
  // What they have had back again holds no price.
  const back = { ...deposit, id: '2', amount: 7_000, refunded: 7_000, before_bill: false };
  const withBack = { ...paidAhead, payments: [deposit, back] };
  expect(croissants(4, { paidToDate: 10_000, paidAhead: withBack })).toBe(10_400);
  const capped = { ...tenth, rule: { ...tenth.rule, max_discount_minor: 3_000 } };
  expect(croissants(4, { discount: capped })).toBe(3_000);
});
