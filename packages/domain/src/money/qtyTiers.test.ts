/*
 * Checks which tier wins for a quantity and channel, and which kinds of line take a tier at all.
 */
import { expect, test } from 'vitest';
import {
  pickQtyTier,
  type QtyTier,
  type SalesChannel,
  type TierLineKind,
  tieredUnitPrice,
} from './qtyTiers.ts';

/**
 * The third tier repeats the first one's quantity and channel at a price of 1, so a result shows
 * which of two equal tiers was taken.
 */
const tiers: QtyTier[] = [
  { channel: null, minQty: 10, unitPriceMinor: 9_000 },
  { channel: 'wholesale', minQty: 10, unitPriceMinor: 8_500 },
  { channel: null, minQty: 10, unitPriceMinor: 1 },
  { channel: null, minQty: 5, unitPriceMinor: 9_500 },
];

test.each<[number, SalesChannel, number | null]>([
  [12, 'wholesale', 8_500],
  [12, 'dine_in', 9_000],
  [9, 'wholesale', 9_500],
  [4, 'wholesale', null],
])('%i pieces on %s cost %s each', (quantity, channel, price) => {
  expect(pickQtyTier(tiers, channel, quantity)).toBe(price);
  // Order matters only between equal tiers, where the first listed wins: reversed, 9_000 becomes
  // 1.
  expect(pickQtyTier(tiers.toReversed(), channel, quantity)).toBe(price === 9_000 ? 1 : price);
});

test.each<[TierLineKind | undefined, number, boolean]>([
  [undefined, 9_000, true],
  [{ weighed: true }, 10_000, false],
  [{ perKg: true }, 10_000, false],
  [{ bundleChild: true }, 10_000, false],
  [{ openPrice: true }, 10_000, false],
  [{ paketSession: true }, 10_000, false],
])('a line of kind %j starts from %i', (kind, unitBaseMinor, tiered) => {
  // Ten pieces just reach the tier of 10; the 500 of options is added to either price.
  const price = tieredUnitPrice(10_000, tiers, 'dine_in', 10, 500, kind);
  expect(price).toEqual({ unitBaseMinor, unitPriceMinor: unitBaseMinor + 500, tiered });
});
