/*
 * Checks what taxes leave of a price, and the margin over cost.
 */
import { expect, test } from 'vitest';
import { editorMargin, netPrice } from './margin.ts';

// Rates within a price are summed before they come out: 27,500 / 1.21 is 22,727.27, so 22,727.
// Unknown rates give null only there.
test.each([
  ['on top of the price', { inclusive: false, ratesBp: [1_100], known: false }, 27_500],
  ['within it', { inclusive: true, ratesBp: [1_000], known: true }, 25_000],
  ['within it, two of them', { inclusive: true, ratesBp: [1_000, 1_100], known: true }, 22_727],
  ['within it, but nobody knows how much', { inclusive: true, ratesBp: [], known: false }, null],
])('taxes %s', (_, basis, net) => {
  expect(netPrice(27_500, basis)).toBe(net);
});

test('a margin needs a cost, and may be a loss', () => {
  expect(editorMargin(25_000, 10_000)).toEqual({ pct: 60, profitMinor: 15_000 });
  expect(editorMargin(10_000, 12_000)).toEqual({ pct: -20, profitMinor: -2_000 });
  // A cost of zero gives null, not a margin of 100%.
  expect([editorMargin(25_000, 0), editorMargin(0, 5_000)]).toEqual([null, null]);
});
