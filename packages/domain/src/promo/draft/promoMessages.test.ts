/*
 * Checks the messages and example bills that the editor derives from a draft, against one small
 * catalogue. Automatic names and summaries are compared by message key and parameters, so no
 * translated text is involved. The previews run through the real builder and engine, which makes
 * their amounts a check on those as well.
 */
import { expect, test } from 'vitest';
import { previewFor } from './previewFor.ts';
import { emptyDraft, type PromoDraft } from './promoDraft.ts';
import type { PromoItem } from './promoItem.ts';
import { autoName, ruleSummary } from './promoMessages.ts';

/**
 * The name is the id in capitals, so an expected "TEA" proves that a message carries the name and
 * not the id.
 */
const anItem = (id: string, price: number, weighed = false): PromoItem => ({
  id,
  name: id.toUpperCase(),
  price,
  weighed,
});
/**
 * The weighed item stands first on purpose: an example drawn from the whole catalogue has to skip
 * it and start with tea. Tea is also the cheaper of the two that remain.
 */
const items = [anItem('rice', 900, true), anItem('tea', 5_000), anItem('cake', 8_000)];
const itemsById = Object.fromEntries(items.map((item) => [item.id, item]));

const productsOf = (...ids: string[]) => ids.map((itemId) => ({ itemId, qty: 1 }));
const aBundle = (ids: string[], bundlePriceRp: string): PromoDraft => ({
  ...emptyDraft('bundle_price'),
  products: productsOf(...ids),
  bundlePriceRp,
});
/**
 * Without further fields this is buy 1, get 1 on tea and cake, the one shape that gets an example
 * of a mixed pair.
 */
const aBxgy = (fields: Partial<PromoDraft> = {}): PromoDraft => ({
  ...emptyDraft('bxgy'),
  products: productsOf('tea', 'cake'),
  ...fields,
});
const half = { partial: true, partialPercent: '50' };

// A partial discount without a percentage has no name yet, and percent_off never gets one. A
// bundle is named by its price alone, even before it has products.
test.each<[PromoDraft, string | undefined, object | undefined]>([
  [aBxgy({ buyQty: 2 }), 'auto.bxgyFree', { buy: 2, get: 1 }],
  [aBxgy(half), 'auto.bxgyOff', { buy: 1, get: 1, pct: 50 }],
  [aBxgy({ partial: true }), undefined, undefined],
  [aBundle([], '13.000'), 'auto.bundle', { price: 13_000 }],
  [emptyDraft('percent_off'), undefined, undefined],
])('automatic name %#', (draft, key, params) => {
  // A null name turns into two undefined entries, so rows with and without a name share one
  // comparison.
  expect([autoName(draft)?.key, autoName(draft)?.params]).toEqual([key, params]);
});

// Prices build on tea and cake costing 13_000 together: a bundle at that price is no cheaper, one
// at 12_000 saves 1_000. The repeat messages describe two groups, so buy 2, get 1 gives n = 6 and
// m = 2. A message without parameters is listed as undefined.
test.each<[string, PromoDraft, string, object]>([
  ['one unit is no bundle', aBundle(['tea'], '5.000'), 'warn', { 'sum.bundle.tooFew': undefined }],
  ['weighed goods', aBundle(['tea', 'rice'], '5.000'), 'warn', { 'sum.bundle.weighed': { name: 'RICE' } }],
  [
    'an item that is gone',
    aBundle(['tea', 'gone'], '5.000'),
    'ok',
    { 'sum.bundle.okUnknown': { price: 5_000 } },
  ],
  [
    'no cheaper',
    aBundle(['tea', 'cake'], '13.000'),
    'warn',
    { 'sum.bundle.notCheaper': { price: 13_000, normal: 13_000 } },
  ],
  ['cheaper', aBundle(['tea', 'cake'], '12.000'), 'ok', { 'sum.bundle.ok': { price: 12_000, save: 1_000 } }],
  [
    'a pair',
    aBxgy(),
    'ok',
    {
      'sum.bxgy.free': { group: 2, get: 1 },
      'sum.bxgy.mixFree': { a: 'TEA', b: 'CAKE', cheap: 'TEA' },
      'sum.bxgy.repeatFree': { n: 4, m: 2 },
    },
  ],
  [
    'a part off larger groups',
    aBxgy({ ...half, buyQty: 2 }),
    'ok',
    {
      'sum.bxgy.off': { group: 3, get: 1, pct: 50 },
      'sum.bxgy.mixAny': undefined,
      'sum.bxgy.repeatOff': { n: 6, m: 2, pct: 50 },
    },
  ],
  [
    'another way to pick',
    aBxgy({ select: 'last', products: productsOf('tea') }),
    'ok',
    { 'sum.bxgy.freeNoPick': { group: 2, get: 1 }, 'sum.bxgy.repeatFree': { n: 4, m: 2 } },
  ],
  [
    'everything for sale',
    aBxgy({ productScope: 'all' }),
    'warn',
    { 'sum.bxgy.all': { group: 2, get: 1 }, 'sum.bxgy.allExample': undefined },
  ],
  [
    'a part off everything',
    aBxgy({ ...half, productScope: 'all' }),
    'warn',
    { 'sum.bxgy.allOff': { group: 2, get: 1, pct: 50 } },
  ],
])('summary: %s', (_, draft, tone, parts) => {
  const summary = ruleSummary(draft, itemsById);
  expect(summary?.tone).toBe(tone);
  // Parts are turned into an object by key, so the order in which they are shown isn't checked.
  expect(Object.fromEntries(summary!.parts.map(({ key, params }) => [key, params]))).toEqual(parts);
});

// Nothing is looked up before these drafts turn out to be incomplete or of another kind, so an
// empty Map will do.
test.each([
  ['no price yet', aBundle(['tea', 'cake'], '')],
  ['no product yet', aBxgy({ products: [] })],
  ['another kind', emptyDraft('fixed_off')],
])('no summary: %s', (_, draft) => {
  expect(ruleSummary(draft, new Map())).toBeNull();
});

// Expected are the rows as quantity and amount, then what is taken off, then what is left to pay.
// The pair gives the tea away, 5_000 of 13_000, and the group of one item gives one tea of three.
test.each<[string, PromoDraft, unknown]>([
  ['a percentage', { ...emptyDraft('percent_off'), percent: '10' }, [[[null, 100_000]], 10_000, 90_000]],
  [
    'a minimum above the example bill',
    { ...emptyDraft('threshold_spend'), percent: '10', minSubtotalRp: '300.000' },
    [[[null, 300_000]], 30_000, 270_000],
  ],
  [
    'a bundle',
    aBundle(['tea', 'cake'], '10.000'),
    [
      [
        [1, 5_000],
        [1, 8_000],
      ],
      3_000,
      10_000,
    ],
  ],
  ['a bundle with an item that is gone', aBundle(['tea', 'gone'], '10.000'), null],
  [
    'a pair',
    aBxgy(),
    [
      [
        [1, 5_000],
        [1, 8_000],
      ],
      5_000,
      8_000,
    ],
  ],
  ['a group of one item', aBxgy({ buyQty: 2, productScope: 'all' }), [[[3, 15_000]], 5_000, 10_000]],
  ['weighed goods only', aBxgy({ products: productsOf('rice') }), null],
  ['an incomplete draft', emptyDraft('fixed_off'), null],
])('preview: %s', (_, draft, expected) => {
  const preview = previewFor(draft, itemsById, items);
  // A missing preview passes through as null and is compared with the null of its row.
  expect(preview && [preview.rows.map((row) => [row.qty, row.amount]), preview.off, preview.pay]).toEqual(
    expected,
  );
});
