/*
 * Checks what one unit costs: first by order type and size, then by quantity with options added.
 * The samples are a platform with a markup, a fixed delivery price and a fixed wholesale price, so
 * each expected amount shows which rule won.
 */
import { expect, test } from 'vitest';
import { channelForOrderType, resolveChannelBasePrice, tierLineUnitPrice } from './itemPrice';
import type { PricingType } from './orderType';

const markUp = { channel: 'gofood', is_active: true, mode: 'markup_pct', markup_pct: '25' };
const atHome = { channel: 'delivery', is_active: true, mode: 'fixed', price_minor: 30_000 };
const latte = { unit_price_minor: 24_000, channel_prices: [markUp, atHome] };
const large = { id: 'large', unit_price_minor: 28_000 };
const byTheBox = { channel: 'wholesale', is_active: true, mode: 'fixed', price_minor: 20_000 };

// The 25% markup applies to the size's own price: 28,000 becomes 35,000. The fixed delivery price
// names no size, so a large one stays at 28,000. Without any wholesale price, wholesale falls back
// to 24,000.
test.each<[PricingType, typeof large | undefined, number]>([
  ['dinein', undefined, 24_000],
  ['retail', undefined, 24_000],
  ['delivery', undefined, 30_000],
  ['gofood', undefined, 30_000],
  ['gofood', large, 35_000],
  ['delivery', large, 28_000],
  ['wholesale', undefined, 24_000],
])('prices %s', (type, size, price) => {
  expect(resolveChannelBasePrice(latte, type, size)).toBe(price);
});

test('wholesale goes by its own price, and for a size only by that of the size', () => {
  const sold = { ...latte, wholesale_price_minor: 22_000 };
  expect(resolveChannelBasePrice(sold, 'wholesale')).toBe(22_000);
  expect(resolveChannelBasePrice({ ...sold, channel_prices: [byTheBox] }, 'wholesale')).toBe(20_000);
  const both = {
    ...sold,
    channel_prices: [byTheBox, { ...byTheBox, variant_id: 'large', price_minor: 25_000 }],
  };
  // The box price of 20,000 carries no variant_id, so the large one keeps its 28,000 until a row
  // names that size.
  expect(resolveChannelBasePrice({ ...sold, channel_prices: [byTheBox] }, 'wholesale', large)).toBe(28_000);
  expect(resolveChannelBasePrice(both, 'wholesale', large)).toBe(25_000);
});

const tier = (item_variant_id: string, min_qty: number, unit_price_minor: number, channel?: string) => ({
  item_variant_id,
  min_qty,
  unit_price_minor,
  channel,
});
const general = tier('one', 5, 9_000);

// Options come on top of the tier price: 8,000 + 500 for takeaway. Delivery counts as dine_in and
// gets the general 9,000 + 500. Too small a quantity, an inactive row, or rows of two variants
// with no variantId given leave the base of 10,000 + 500.
test.each([
  ['takeaway', 6, [general, tier('one', 5, 8_000, 'takeaway')], 8_500],
  ['delivery', 6, [general, tier('one', 5, 8_000, 'takeaway')], 9_500],
  ['dinein', 4, [general], 10_500],
  ['dinein', 6, [general, tier('two', 5, 1_000)], 10_500],
  ['dinein', 6, [{ ...general, is_active: false }], 10_500],
] as const)('%s of %i', (type, qty, tiers, price) => {
  const channel = channelForOrderType(type);
  expect(tierLineUnitPrice({ tiers, channel, qty, base: 10_000, optionsPerUnit: 500 })).toBe(price);
});
