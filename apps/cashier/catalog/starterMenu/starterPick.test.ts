import { expect, test } from 'vitest';
import { BUSINESS_PACKS, SECTION_NAMES } from './businessPacks';
import { pickAll, type StarterPick, seedRequest, setPickPrice, togglePick } from './starterPick';

const [coffee, restaurant] = BUSINESS_PACKS;
const item = (pack: typeof coffee, name: string) => pack!.items.find((each) => each.name[0] === name)!;

test('a pick is sent in the order of the menu, at the owner’s prices, with each group of options once', () => {
  const [nasi, kopi, mie] = [
    item(restaurant, 'Nasi Goreng'),
    item(coffee, 'Espresso'),
    item(restaurant, 'Mie Goreng'),
  ];
  let pick: StarterPick = new Map();
  for (const each of [mie, nasi, kopi]) pick = togglePick(pick, each);
  pick = setPickPrice(pick, nasi, 30_000);
  pick = setPickPrice(pick, mie, 0);
  const { items, modifier_groups } = seedRequest(pickAll(pick, [nasi]), 'fnb');
  expect(items.map(({ name_id, price_minor }) => [name_id, price_minor])).toEqual([
    ['Espresso', kopi.price],
    ['Nasi Goreng', 30_000],
    ['Mie Goreng', mie.price],
  ]);
  expect(items[0]).toMatchObject({ category: 'Kopi', category_en: 'Coffee', category_zh: '咖啡' });
  expect(modifier_groups.map(({ name_id }) => name_id)).toEqual(['Tingkat Pedas']);
  expect(items.map(({ modifier_group_keys }) => modifier_group_keys)).toEqual([undefined, ['g1'], ['g1']]);
});

test('every section has a name for English and Chinese screens', () => {
  const unnamed = BUSINESS_PACKS.flatMap(({ items }) => items.map(({ category }) => category)).filter(
    (category) => !(category in SECTION_NAMES),
  );
  expect(unnamed).toEqual([]);
});
