import { expect, test } from 'vitest';
import { BUSINESS_PACKS, packsFor, SECTION_NAMES } from './businessPacks';
import type { PackItem } from './packParts';
import {
  addedCount,
  ownItem,
  pickAll,
  type StarterPick,
  seedRequests,
  setPickPrice,
  togglePick,
} from './starterPick';

const item = (slug: string, name: string) =>
  BUSINESS_PACKS.find((pack) => pack.slug === slug)!.items.find((each) => each.name[0] === name)!;

const cafe = { vertical: 'fnb', business_type: 'coffee_shop' } as const;

test('a pick is sent in the order of the menu, at the owner’s prices, with each group of options once', () => {
  const [nasi, kopi, mie] = [
    item('restoran_indonesia', 'Nasi Goreng'),
    item('coffee_shop', 'Espresso'),
    item('restoran_indonesia', 'Mie Goreng'),
  ];
  let pick: StarterPick = new Map([[ownItem('  Kue  Ibu ', 9_000), 9_000]]);
  for (const each of [mie, nasi, kopi]) pick = togglePick(pick, each);
  pick = setPickPrice(pick, nasi, 30_000);
  pick = setPickPrice(pick, mie, 0);
  const [{ items, modifier_groups }] = seedRequests(pickAll(pick, [nasi]), cafe) as [
    ReturnType<typeof seedRequests>[0],
  ];
  expect(items.map(({ name_id, price_minor }) => [name_id, price_minor])).toEqual([
    ['Espresso', kopi.price],
    ['Nasi Goreng', 30_000],
    ['Mie Goreng', mie.price],
    ['Kue Ibu', 9_000],
  ]);
  expect(items[0]).toMatchObject({ category: 'Kopi', category_en: 'Coffee', category_zh: '咖啡' });
  expect(modifier_groups.map(({ name_id }) => name_id)).toEqual(['Tingkat Pedas']);
  expect(items.map(({ modifier_group_keys }) => modifier_group_keys)).toEqual([
    undefined,
    ['g1'],
    ['g1'],
    undefined,
  ]);
});

test('crisps by 100 grams cost hundreds', () => {
  const crisps = item('retail', 'Keripik Kiloan');
  const priced = (price: number) => setPickPrice(new Map(), crisps, price).get(crisps);
  expect([priced(12_345), priced(99)]).toEqual([12_300, undefined]);
});

test('130 items go in two requests, a drink of two lists once, and a package with what it holds', () => {
  const many = Array.from({ length: 130 }, (_, at): [PackItem, number] => [
    ownItem(`Menu ${at}`, 1_000),
    1_000,
  ]);
  expect(seedRequests(new Map(many), cafe).map(({ items }) => items.length)).toEqual([100, 30]);

  const water = ['coffee_shop', 'bakery'].map((slug) => item(slug, 'Air Mineral'));
  expect(seedRequests(pickAll(new Map(), water), cafe)[0]?.items).toHaveLength(1);
  expect(addedCount(pickAll(new Map(many), water), new Set(['menu 7']))).toBe(130);

  const five = seedRequests(pickAll(new Map(), [item('barbershop', 'Paket 5x Potong')]), {
    vertical: 'service',
  });
  expect(five[0]?.items).toMatchObject([
    { name_id: 'Potong Rambut' },
    { kind: 'paket', paket: { contents: [{ name_id: 'Potong Rambut', sessions: 5 }] } },
  ]);
});

test.each([
  ['coffee_shop', 'fnb', 'coffee_shop'],
  ['pecel_lele', 'fnb', 'ayam_geprek'],
  ['billiard', 'fnb', 'coffee_shop'],
  [undefined, 'retail', 'retail'],
  ['lainnya:Cuci karpet', 'service', 'barbershop'],
] as const)('%s is offered %s lists, %s first', (type, vertical, first) => {
  const packs = packsFor(type, vertical);
  expect(packs[0]?.slug).toBe(first);
  expect(packs).toHaveLength(BUSINESS_PACKS.filter((pack) => pack.vertical === vertical).length);
});

test('every section has a name for English and Chinese screens', () => {
  const unnamed = BUSINESS_PACKS.flatMap(({ items }) => items.map(({ category }) => category)).filter(
    (category) => !(category in SECTION_NAMES),
  );
  expect(unnamed).toEqual([]);
});
