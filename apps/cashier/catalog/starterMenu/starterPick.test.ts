/*
 * Covers the pure functions between the lists and the server: ticking, pricing, and splitting a
 * pick into requests. They run on the real lists, so a changed name, price or section there can
 * fail a test here.
 */
import { expect, test } from 'vitest';
import { ownPack, packsFor } from './businessPacks';
import { BUSINESS_PACKS } from './packs/allPacks';
import type { PackItem } from './packs/packParts';
import {
  bulkAdjustPicked,
  firstPick,
  ownItem,
  pickAll,
  pickTotalValue,
  resetPickedPrices,
  type StarterPick,
  seedRequests,
  setPickPrice,
  togglePick,
} from './starterPick';

const packOf = (slug: string) => BUSINESS_PACKS.find((pack) => pack.slug === slug)!;
/**
 * A pick is a Map keyed by the item object itself, so tests must take items from the lists; a copy
 * with the same name would count as another item.
 */
const item = (slug: string, name: string) => packOf(slug).items.find((each) => each.name[0] === name)!;
const requestsFor = (pick: StarterPick, vertical: 'fnb' | 'service' = 'fnb') =>
  seedRequests(BUSINESS_PACKS, pick, { vertical });

test('a pick is sent in the order of the menu, at the owner’s prices, with each group of options once', () => {
  const [nasi, kopi, mie] = [
    item('restoran_indonesia', 'Nasi Goreng'),
    item('coffee_shop', 'Espresso'),
    item('restoran_indonesia', 'Mie Goreng'),
  ];
  // The owner's own items go in first on purpose, yet come out last, since seedRequests puts what
  // the lists have before them.
  let pick: StarterPick = new Map([
    [ownItem('  Kue  Ibu ', 9_000), 9_000],
    [ownItem('Kepiting per kg', 90_000), 90_000],
  ]);
  for (const each of [mie, nasi, kopi]) pick = togglePick(pick, each);
  pick = setPickPrice(pick, nasi, 30_000);
  // A price below 1 is refused, so this item keeps the one from its list. Likewise pickAll below
  // leaves the 30,000 alone, as that item is already ticked.
  pick = setPickPrice(pick, mie, 0);
  const [{ items, modifier_groups }] = requestsFor(pickAll(pick, [nasi])) as [
    ReturnType<typeof seedRequests>[0],
  ];
  expect(items.map(({ name_id, price_minor }) => [name_id, price_minor])).toEqual([
    ['Espresso', kopi.price],
    ['Nasi Goreng', 30_000],
    ['Mie Goreng', mie.price],
    ['Kue Ibu', 9_000],
    ['Kepiting', 90_000],
  ]);
  expect(items.at(-1)).toMatchObject({ unit: 'kg' });
  expect(items[0]).toMatchObject({ category: 'Kopi', category_en: 'Coffee', category_zh: '咖啡' });
  expect(modifier_groups.map(({ name_id }) => name_id)).toEqual(['Tingkat Pedas']);
  // Both dishes share one group of options, which is sent once as 'g1'; items without options get
  // no keys.
  expect(items.map(({ modifier_group_keys }) => modifier_group_keys)).toEqual([
    undefined,
    ['g1'],
    ['g1'],
    undefined,
    undefined,
  ]);
});

test('crisps by 100 grams cost hundreds', () => {
  const crisps = item('retail', 'Keripik Kiloan');
  const priced = (price: number) => setPickPrice(new Map(), crisps, price).get(crisps);
  // 12,345 loses its last 45. 99 would become 0, which is refused, so the item isn't picked at
  // all.
  expect([priced(12_345), priced(99)]).toEqual([12_300, undefined]);
});

// Prices are rounded to steps of 500: 18,000 and 10 percent make 19,800, which is 39.6 steps, so
// 40 steps or 20,000. Half of 200 rounds to 0 steps, which setPickPrice refuses, so the old price
// stays.
test.each([
  [18_000, 10, 20_000],
  [1_000, -50, 500],
  [200, -50, 200],
])('%i changed by %i percent is %i, and the price of the list comes back', (price, percent, expected) => {
  const [espresso, bread] = [item('coffee_shop', 'Espresso'), item('bakery', 'Roti Tawar')];
  const pick: StarterPick = new Map([
    [espresso, price],
    [bread, 18_000],
  ]);
  const changed = bulkAdjustPicked(pick, packOf('coffee_shop'), percent);
  // Only the espresso may change: the bread is in the pick too, but belongs to another list than
  // the one adjusted.
  expect(changed).toEqual(new Map([...pick, [espresso, expected]]));
  expect(pickTotalValue(resetPickedPrices(changed, packOf('coffee_shop')))).toBe(espresso.price + 18_000);
});

test('130 items go in two requests, a drink of two lists once, and a package with what it holds', () => {
  const many = Array.from({ length: 130 }, (_, at): [PackItem, number] => [
    ownItem(`Menu ${at}`, 1_000),
    1_000,
  ]);
  expect(requestsFor(new Map(many)).map(({ items }) => items.length)).toEqual([100, 30]);

  // Two separate objects with one name: both are ticked, and the first in the order of the lists
  // is sent.
  const water = ['coffee_shop', 'bakery'].map((slug) => item(slug, 'Air Mineral'));
  expect(requestsFor(pickAll(new Map(), water))[0]?.items).toHaveLength(1);

  // Only the package is ticked. The haircut comes along because the package holds it, and goes
  // first because it stands first in its list.
  const five = requestsFor(pickAll(new Map(), [item('barbershop', 'Paket 5x Potong')]), 'service');
  expect(five[0]?.items).toMatchObject([
    { name_id: 'Potong Rambut' },
    { kind: 'paket', paket: { contents: [{ name_id: 'Potong Rambut', sessions: 5 }] } },
  ]);
});

// A type without a list of its own still gets the lists of its vertical, but ownPack finds
// nothing, so nothing is ticked. Of the coffee shop only the first section is, as for any kitchen.
test.each([
  ['coffee_shop', 'fnb', 'coffee_shop', 6],
  ['pakaian', 'retail', 'pakaian', 10],
  ['klinik_gigi', 'service', 'klinik_gigi', 10],
  // Nobody else's list is ticked for them.
  ['billiard', 'fnb', 'warkop_warmindo', 0],
  ['lainnya:Toko lampu', 'retail', 'retail', 0],
  ['jasa:Cuci karpet', 'service', 'barbershop', 0],
] as const)('%s is offered all lists of %s, %s first, with %i ticked', (type, vertical, first, ticked) => {
  const packs = packsFor(BUSINESS_PACKS, type, vertical);
  expect(packs[0]?.slug).toBe(first);
  expect(packs).toHaveLength(BUSINESS_PACKS.filter((pack) => pack.vertical === vertical).length);
  expect(firstPick(ownPack(BUSINESS_PACKS, type), {}).size).toBe(ticked);
});

test('where work is booked by its minutes, nobody can book what has none', () => {
  // Only lists with at least one timed item count. One that works with turnaround hours alone,
  // such as laundry_kiloan, is left out.
  const timed = BUSINESS_PACKS.filter(({ items }) => items.some(({ minutes }) => minutes));
  // Goods, packages and memberships carry a kind and extras are sent as not bookable, so what
  // remains is plain services. Names are collected, not counted, so that a failure says which
  // items lack a time.
  const bookedForNothing = timed.flatMap(({ items, vertical }) =>
    seedRequests(BUSINESS_PACKS, pickAll(new Map(), items), { vertical })
      .flatMap((request) => request.items)
      .filter(({ kind, bookable }) => kind === undefined && bookable !== false)
      .filter(({ duration_minutes, turnaround_minutes }) => !duration_minutes && !turnaround_minutes)
      .map(({ name_id }) => name_id),
  );
  expect(bookedForNothing).toEqual([]);
});
