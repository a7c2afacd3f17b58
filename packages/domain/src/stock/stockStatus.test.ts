/*
 * Checks the rules for what is short: the status of an item, the sizes named as its reason, and
 * how many to order of each. Both tables pass an item minimum, or null for none, with sizes built
 * by `size`.
 */
import { expect, test } from 'vitest';
import { lackOfSizes, productStatusReason, productStockStatus, type SizeFacts } from './stockStatus.ts';

/**
 * Null means never counted; its quantity becomes 0, which must not be taken for sold out.
 */
const size = (label: string, quantity: number | null, minimum?: number): SizeFacts => ({
  label,
  quantity: quantity ?? 0,
  minimum,
  neverCounted: quantity === null,
});

// The last text is kind, count and labels, or empty where there is no reason to name. With 2 and
// 10 in stock, a minimum of 20 makes the whole item low, so no size is singled out; a minimum of 5
// leaves only S.
test.each<[string, number | null, SizeFacts[], string, string]>([
  ['one size of two is out', null, [size('S', 0), size('M', 5)], 'habis', 'out 1 S'],
  ['all sizes are out', null, [size('S', 0), size('M', 0)], 'habis', ''],
  ['a size is low, and so is all', 20, [size('S', 2, 3), size('M', 10)], 'menipis', ''],
  ['only a size is low', 5, [size('S', 2, 3), size('M', 10)], 'menipis', 'low 1 S'],
  ['all together are low', 20, [size('S', 9), size('M', 10)], 'menipis', ''],
  ['nobody has counted any', 5, [size('S', null), size('M', null)], 'ok', ''],
  ['the rest of a half-counted item is low', 5, [size('S', null), size('M', 4)], 'menipis', ''],
  ['the only one is out', null, [size('', 0)], 'habis', ''],
  ['nobody wants to hear of it', null, [size('', 1)], 'ok', ''],
])('%s', (_what, minimum, sizes, status, reason) => {
  expect(productStockStatus(minimum, sizes).status).toBe(status);
  const why = productStatusReason(minimum, sizes);
  expect(why ? [why.kind, why.count, ...why.labels].join(' ') : '').toBe(reason);
});

test.each<[string, number | null, SizeFacts[], number[]]>([
  ['enough of all together', 5, [size('38', 4), size('39', 4), size('40', 4)], [0, 0, 0]],
  ['all together are low, no size is', 5, [size('38', 2), size('39', 1), size('40', 1)], [2, 3, 3]],
  ['so they are where sizes have a minimum', 15, [size('38', 4, 2), size('39', 8, 2)], [11, 7]],
  ['only one is out', 6, [size('38', 0), size('39', 9)], [6, 0]],
  ['only one is at its own minimum', 6, [size('38', 3, 3), size('39', 9)], [3, 0]],
  ['nobody has said how many there should be', null, [size('', 0)], [1]],
  ['nobody has counted one of them', 4, [size('38', null), size('39', 4)], [0, 4]],
])('orders as many as are missing: %s', (_what, minimum, sizes, missing) => {
  // Shares can be fractions: twice 5 over three sizes is 3.33, less 2 in stock 1.33, so 2 are
  // ordered.
  expect(lackOfSizes(minimum, sizes).map(Math.ceil)).toEqual(missing);
});
