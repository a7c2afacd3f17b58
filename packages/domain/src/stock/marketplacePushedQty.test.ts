/*
 * Pins the quantity that `marketplacePushedQty` works out for each mode, and the code it throws
 * for figures it can't use. Each case lays a few fields over one valid listing, so a row shows
 * only what differs from it.
 */
import { expect, test } from 'vitest';
import { type MarketplaceListing, marketplacePushedQty } from './marketplacePushedQty.ts';

/**
 * Ten in stock, all of it shown, one to a listing and nothing held back: by itself this would
 * publish 10.
 */
const listing = { mode: 'push', units_per_listing: 1, percent_shown_bp: 10_000, level: '10' };

// Bills and other platforms leave 10 - 2 - 1 = 7, and the buffer 5; a total gets the platform's
// own 3 back, hence 8. Half of 10.5 in twos is 2.625, cut to 2. The bundle has parts for 4 and for
// 6, so 4.
test.each<[string, Partial<MarketplaceListing>, number]>([
  [
    'what open bills and other platforms hold is gone',
    { held_open_bills: '2', platform_held_other: '1', platform_held_own: '3', buffer: 2 },
    5,
  ],
  [
    'a total includes the platform’s own orders',
    {
      held_open_bills: '2',
      platform_held_other: '1',
      platform_held_own: '3',
      buffer: 2,
      stock_field: 'total',
    },
    8,
  ],
  [
    'half of the stock, two to a listing',
    { level: '10.5', percent_shown_bp: 5_000, units_per_listing: 2 },
    2,
  ],
  [
    'the scarcest component limits a bundle',
    {
      bundle: [
        { qty: '2', level: '9' },
        { qty: '0.5', level: '3' },
      ],
    },
    4,
  ],
  [
    'a component below zero allows no bundle',
    {
      bundle: [
        { qty: '1', level: '-2' },
        { qty: '1', level: '3' },
      ],
    },
    0,
  ],
  ['the buffer comes off', { level: '3', buffer: 2 }, 1],
  ['too few to show', { level: '3', stop_below: 5 }, 0],
  ['oversold', { level: '-4' }, 0],
  ['more than a listing can hold', { level: '99999999999999.999999' }, 999_999],
  ['a fixed quantity ignores the stock', { mode: 'fixed', fixed_qty: 12, level: '0' }, 12],
])('%s', (_, fields, qty) => {
  expect(marketplacePushedQty({ ...listing, ...fields })).toEqual({ qty, push: true });
});

test('a listing that is off publishes nothing', () => {
  expect(marketplacePushedQty({ ...listing, mode: 'off' })).toEqual({ qty: 0, push: false });
});

// The first three rows also break the check that follows the one they name, which fixes the order
// of the checks.
test.each<[string, Partial<MarketplaceListing>]>([
  ['invalid_buffer', { buffer: -1, mode: 'nonsense' }],
  ['invalid_mode', { mode: 'nonsense', units_per_listing: 0 }],
  ['invalid_units', { units_per_listing: 0, percent_shown_bp: 0 }],
  ['invalid_percent', { percent_shown_bp: 0 }],
  ['invalid_percent', { percent_shown_bp: 10_001 }],
  ['invalid_quantity', { mode: 'off', level: '1.1234567' }],
  ['invalid_quantity', { held_open_bills: '-1' }],
  ['invalid_quantity', { bundle: [{ level: '5' }] }],
])('%s: %o', (code, fields) => {
  expect(() => marketplacePushedQty({ ...listing, ...fields })).toThrow(expect.objectContaining({ code }));
});
