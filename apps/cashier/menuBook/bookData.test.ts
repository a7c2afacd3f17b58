/*
 * Checks the guests' book from catalogue items to finished sections, along with the helpers for
 * prices, names and sold-out stock. anItem, aSize and aSnapshot give plain defaults, and each case
 * overrides just what it is about. bookOf fixes the moment, the outlet and one category, so
 * results don't depend on the day the tests run.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { buildMenuBookData, type MenuBookInput } from './bookData';
import { cleanBookName } from './bookName';
import { bookPrice } from './bookPrice';
import { soldOutFromStock } from './soldOutFromStock';

const NOW = new Date('2026-05-04T05:00:00Z');
/**
 * Unchanged, this item appears in the book: it can be sold, has a name and belongs to the one
 * category.
 */
const anItem = (part: object): CatalogItem => ({
  id: 'latte',
  name_localized: { 'id-ID': 'Kafe Latte' },
  kind: 'menu_item',
  category_id: 'coffee',
  unit_price_minor: 32_000,
  is_sellable: true,
  is_inventory_tracked: false,
  channel_prices: [],
  qty_price_tiers: [],
  updated_at: '',
  ...part,
});
const aSize = (id: string, unit_price_minor: number, part = {}) => ({
  id,
  item_id: 'latte',
  unit_price_minor,
  name_localized: { 'id-ID': id },
  ...part,
});
const sizes = [aSize('Reguler', 32_000), aSize('Besar', 38_000)];
const coffee = { id: 'coffee', name_localized: { 'id-ID': 'Kopi' }, display_order: 1 };

const bookOf = (items: CatalogItem[], part: Partial<MenuBookInput> = {}) =>
  buildMenuBookData({
    items,
    categories: [coffee as MenuBookInput['categories'][number]],
    now: NOW,
    outletId: 'cafe',
    businessName: 'Kopi Serambi',
    ...part,
  });
/**
 * Each section becomes its name followed by its items, so one comparison covers grouping and
 * order.
 */
const namesIn = (book: ReturnType<typeof bookOf>) =>
  book.sections.map(({ n, items }) => [n.id, ...items.map((item) => item.n.id)]);

// Each row changes one thing about an item that would otherwise be shown.
test.each([
  ['archived', { archived_at: '2026-01-01T00:00:00Z' }],
  ['an ingredient', { is_sellable: false }],
  ['a membership', { kind: 'member' }],
  [
    'outside its hours',
    { availability_periods: [{ id: 'p', label: '', starts_at: '2020', ends_at: '2021' }] },
  ],
  ['not sold at tables', { outlet_channels: [{ outlet_id: 'cafe', channel: 'dine_in', is_active: false }] }],
  ['nameless', { name_localized: { 'id-ID': ' ' } }],
  ['time to play', { sole_variant_id: 'hour' }],
])('leaves out what is %s', (_, part) => {
  // The set of timed sizes goes along in every case, but only the last item has a size in it.
  expect(bookOf([anItem(part)], { kuotaVariantIds: new Set(['hour']) }).sections).toEqual([]);
});

test('pictures come first, and what has no category comes last', () => {
  const named = (id: string, part = {}) => anItem({ id, name_localized: { 'id-ID': id }, ...part });
  const picture = { image_url: 'https://meradin.test/a.webp' };
  // Mocha is given last and must come first because of its picture. The category "gone" is not in
  // the list, so Bolu falls to the closing section.
  const book = bookOf([
    named('Espresso'),
    named('Bolu', { category_id: 'gone' }),
    named('Mocha', { ...picture, temp_out_until: '2026-05-05T00:00:00Z', tax_inclusive: false }),
  ]);
  expect(namesIn(book)).toEqual([
    ['Kopi', 'Mocha', 'Espresso'],
    ['Lainnya', 'Bolu'],
  ]);
  // A single item priced without tax marks the whole book. No service charge was passed, so that
  // flag is missing and not false.
  expect([book.taxExcl, book.serviceExcl]).toEqual([true, undefined]);
  // An item that says nothing about the service charge counts as charged.
  expect(bookOf([anItem({})], { chargesService: true }).serviceExcl).toBe(true);
  // Sold out because its pause lasts until 5 May and the book is made on 4 May.
  expect(book.sections[0]?.items[0]).toMatchObject({ soldOut: true, img: picture.image_url });
  expect(book.sections[1]?.n.zh).toBe('');
});

// An archived size doesn't make a price a "from" price, and 150 per gram is written as 15.000 for
// 100 g. A price that isn't a number leaves the place empty.
test.each([
  [{}, '32.000', null, false],
  [{ price_is_minimum: true }, '32.000', null, true],
  [{ variants: sizes }, '32.000', null, true],
  [{ variants: [aSize('S', 32_000), aSize('L', 38_000, { archived_at: 'x' })] }, '32.000', null, false],
  [{ kind: 'weight', unit_price_minor: 150, weight_unit_label: 'gram' }, '15.000', '/100 g', false],
  [{ price_basis: 'per_kg' }, '32.000', '/kg', false],
  [{ unit_price_minor: Number.NaN }, null, null, false],
])('writes the price of %j', (part, price, unit, from) => {
  expect(bookPrice(anItem(part))).toEqual({ price, unit, from });
});

test('a size costs in the book what a cashier’s tap takes for it', () => {
  // Ten percent on top: 32,000 becomes 35,200 and 38,000 becomes 41,800.
  const rule = { id: 'r', channel: 'dine_in', mode: 'markup_pct', markup_pct: '10', is_active: true };
  const item = anItem({ variants: sizes, channel_prices: [rule] });
  // The key names one size, so Besar is sold out while the item as a whole stays orderable.
  const book = bookOf([item], { withOrder: true, soldOutIds: new Set(['latte~Besar']) });
  expect(book.sections[0]?.items[0]).toMatchObject({
    price: '35.200',
    soldOut: false,
    orderable: true,
    variants: [{ priceMinor: 35_200 }, { priceMinor: 41_800, soldOut: true }],
  });
});

test.each([
  [{ kind: 'paket' }, { orderable: false, askWhy: 'bundle' }],
  [{ kind: 'weight' }, { orderable: false, priceMinor: null }],
  [{ price_is_minimum: true }, { orderable: false }],
])('guests ask the staff for %j', (part, fields) => {
  expect(bookOf([anItem(part)], { withOrder: true }).sections[0]?.items[0]).toMatchObject(fields);
});

// The Chinese part goes when a name in Latin letters remains. "500g" alone is no name, so there
// both parts stay, joined by a dot.
test.each([
  ['Nasi Goreng 炒饭', 'Nasi Goreng'],
  ['炒饭 500g', '炒饭 · 500g'],
  ['炒饭', '炒饭'],
  ['炒饭（小） / Nasi Goreng (kecil)', 'Nasi Goreng (kecil)'],
  ['Nasi Goreng', 'Nasi Goreng'],
])('cleans “%s”', (id, cleaned) => {
  expect(cleanBookName({ id, en: '', zh: '炒饭' }).id).toBe(cleaned);
});

/**
 * The total is the sum over the sizes, so S at 0 and L at -1 give -1.
 */
const aSnapshot = (left: Record<string, number>, part = {}) => ({
  itemName: '',
  quantity: Object.values(left).reduce((sum, each) => sum + each, 0),
  byVariant: new Map(Object.entries(left)),
  variantNames: new Map(),
  reorderThreshold: null,
  variantMinimums: new Map(),
  neverMoved: false,
  ...part,
});

// When no size is left, the item's own id stands for them all. A size that was never counted can't
// be called sold out, so L keeps the item available and only S is listed.
test.each([
  [{ one: 0 }, {}, ['x']],
  [{ one: 0 }, { neverCounted: true }, []],
  [{ one: 0 }, { limitedByUnstocked: true }, []],
  [{ S: 0, L: 2 }, {}, ['x~S']],
  [{ S: 0, L: -1 }, {}, ['x']],
  [{ S: 0, L: 0 }, { uncountedVariants: new Set(['L']) }, ['x~S']],
])('%j with %j is sold out as %j', (left, part, soldOut) => {
  const stock = new Map([['x', aSnapshot(left, part)]]);
  expect([...soldOutFromStock(stock)]).toEqual(soldOut);
  // Where selling below zero is allowed, the same stock marks nothing as sold out.
  expect(soldOutFromStock(stock, { allowOversell: true }).size).toBe(0);
});
