/*
 * Checks that arrived goods go to the longest waiting, whatever order the list comes in.
 */
import { expect, test } from 'vitest';
import { shareArrived } from './shareArrived.ts';

const order = (orderId: string, wanted: number, ready = 0, at = '09') => ({
  orderId,
  wanted,
  ready,
  orderedAt: `2026-01-05T${at}:00:00.000Z`,
});

test.each([
  ['the first is served first', [order('b', 3, 0, '10'), order('a', 3)], 4, { a: 3, b: 1 }],
  ['what is kept already counts', [order('a', 5, 2)], 2, { a: 4 }],
  ['those of one moment go by their id', [order('b', 1), order('a', 1)], 1, { a: 1, b: 0 }],
  ['nothing is taken from anybody', [order('a', 2, 1)], -3, { a: 1 }],
])('%s', (_, orders, free, ready) => {
  // Keyed by order id, so the sequence of the answer isn't checked here, just how many each order
  // has.
  expect(Object.fromEntries(shareArrived(orders, free).map((each) => [each.orderId, each.ready]))).toEqual(
    ready,
  );
});
