/*
 * Checks the price of an item or a size on one sales channel. `effectivePrice` starts from the
 * item's price, `sizePriceFor` from the size's own.
 */
import { expect, test } from 'vitest';
import { type ChannelPriceRule, effectivePrice, sizePriceFor } from './channelPrice.ts';

const gofood = (rule: Partial<ChannelPriceRule>): ChannelPriceRule => ({
  channel: 'gofood',
  is_active: true,
  mode: 'fixed',
  ...rule,
});
const latte = (...channel_prices: ChannelPriceRule[]) => ({ unit_price_minor: 25_000, channel_prices });
/**
 * Listed before the size's row in the cases below, to show that the size wins by its id and not by
 * its place.
 */
const tenPercent = gofood({ mode: 'markup_pct', markup_pct: '10' });

// 12.5 percent of 25.000 is 3.125 on top. Ids match whatever their case, so `l` finds the row for
// `L`.
test.each([
  ['a mark-up in percent', latte(tenPercent), undefined, 27_500],
  ['with a fraction', latte(gofood({ mode: 'markup_pct', markup_pct: '12.5' })), undefined, 28_125],
  ['that is no number', latte(gofood({ mode: 'markup_pct', markup_pct: 'abc' })), undefined, 25_000],
  ['never below nothing', latte(gofood({ mode: 'markup_minor', markup_minor: -30_000 })), undefined, 0],
  [
    'the row of the size wins',
    latte(tenPercent, gofood({ variant_id: 'L', price_minor: 31_000 })),
    'l',
    31_000,
  ],
  [
    'unless it is switched off',
    latte(tenPercent, gofood({ variant_id: 'L', price_minor: 31_000, is_active: false })),
    'L',
    27_500,
  ],
  ['rows of other channels', latte({ ...tenPercent, channel: 'delivery' }), undefined, 25_000],
])('%s', (_, item, variantId, expected) => {
  expect(effectivePrice(item, 'gofood', variantId)).toBe(expected);
});

// The 25 percent counts on 28.000, not on the item's 25.000, and gives 35.000.
test.each([
  [
    'a mark-up of the item counts on the size',
    latte(gofood({ mode: 'markup_pct', markup_pct: '25' })),
    35_000,
  ],
  ['a fixed price of the item does not', latte(gofood({ price_minor: 29_000 })), 28_000],
  ['a row of its own does', latte(gofood({ variant_id: 'L', price_minor: 33_000 })), 33_000],
])('%s', (_, item, expected) => {
  expect(sizePriceFor(item, { id: 'L', unit_price_minor: 28_000 }, 'gofood')).toBe(expected);
});
