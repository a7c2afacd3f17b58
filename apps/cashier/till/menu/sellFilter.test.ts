/*
 * Checks that filterSellGrid stays right although it remembers its last full result between calls.
 * The calls within a test build on each other: some may search in what the one before found,
 * others must start again, so moving a line changes which path it covers.
 */
import { expect, test } from 'vitest';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { ALL_CATEGORY_LABEL, projectCatalog } from '../../catalog/projectCatalog';
import { aMenuItem } from '../menuItem.fixture';
import { filterSellGrid } from './sellFilter';

const menuOf = (...names: string[]) =>
  projectCatalog(
    buildCatalogMaps(
      names.map((name) => aMenuItem(name, 10_000, { sku: `K-${name}` })),
      [],
    ),
    'id-ID',
  );

test('whoever types on, corrects a letter or gets another menu finds all that there is', () => {
  const menu = menuOf('Teh', 'Es Teh', 'Teh Tarik', 'Tahu');
  const find = (query: string, among = menu, coded?: string) => {
    // The capped search goes first because it doesn't replace the remembered result; it starts
    // from the same one as the full search after it.
    const first = filterSellGrid(among, ALL_CATEGORY_LABEL, query, coded, 2);
    const found = filterSellGrid(among, ALL_CATEGORY_LABEL, query, coded);
    expect(first).toEqual(found.slice(0, 2));
    return found.map(({ name }) => name);
  };
  expect(find('t')).toEqual(['Teh', 'Es Teh', 'Teh Tarik', 'Tahu']);
  expect(find('teh')).toEqual(['Teh', 'Es Teh', 'Teh Tarik']);
  expect(find('teh t')).toEqual(['Teh Tarik']);
  // "ta" doesn't contain "teh t", so all products are searched again; among the last result alone
  // Tahu would be lost.
  expect(find('ta')).toEqual(['Teh Tarik', 'Tahu']);
  expect(find('k-ta')).toEqual(['Tahu']);
  // The code of one of its sizes.
  expect(find('k-ta1', menu, menu.products[0]!.id)).toEqual(['Teh']);
  expect(find('ta', menuOf('Tahu', 'Tape'))).toEqual(['Tahu', 'Tape']);
});

test('a menu that changes under an open search shows what fits now, and nothing that no longer does', () => {
  const menu = menuOf('Teh', 'Tahu', 'Teh Tarik', 'Kopi');
  // The spread keeps categoryById, so only the list of products differs and the old result can be
  // compared place by place.
  const find = (products: typeof menu.products) =>
    filterSellGrid({ ...menu, products }, ALL_CATEGORY_LABEL, 'teh').map(({ name }) => name);
  const [tea, tofu, pulled, coffee] = menu.products;
  const renamed = (product: (typeof menu.products)[number], name: string) => ({
    ...product,
    name,
    searchText: name.toLowerCase(),
    sku: '',
  });
  expect(find(menu.products)).toEqual(['Teh', 'Teh Tarik']);
  // Teh was found before and is Soda now, so its place in the old result is skipped; Teh Tarik is
  // unchanged and is still recognised.
  expect(find([renamed(tea!, 'Soda'), renamed(tofu!, 'Es Teh'), pulled!, coffee!])).toEqual([
    'Es Teh',
    'Teh Tarik',
  ]);
  // Here each place holds another product than before, so all three are tested afresh and keep
  // their new order.
  expect(find([tofu!, pulled!, tea!])).toEqual(['Teh Tarik', 'Teh']);
});
