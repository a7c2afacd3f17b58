import { expect, test } from 'vitest';
import { productStatusReason, productStockStatus, type SizeFacts } from './stockStatus.ts';

const size = (label: string, quantity: number | null, minimum?: number): SizeFacts => ({
  label,
  quantity: quantity ?? 0,
  minimum,
  neverCounted: quantity === null,
});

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
