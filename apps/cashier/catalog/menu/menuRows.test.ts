import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { itemOfCode, matchesSearch } from './menuRows';

const item = (id: string, part: Partial<CatalogItem>) =>
  ({ id, name_localized: { 'id-ID': id }, ...part }) as CatalogItem;
const size = (barcode: string, archived_at: string | null = null) =>
  ({ barcode, archived_at }) as NonNullable<CatalogItem['variants']>[number];

const water = item('Air', { barcode: '0123456789012' });
const oil = item('Minyak', { variants: [size('8990001112223'), size('8990001112224', '2026-01-01')] });
const old = item('Minyak lama', { barcode: '8990001112223', archived_at: '2026-01-01' });

test.each([
  ['its own code', water, '0123456789012', true],
  ['the code as Americans print it', water, '123456789012', true],
  ['the code of a size', oil, '8990001112223', true],
  ['the code of a size that is gone', oil, '8990001112224', false],
  ['the end of a code', oil, '2223', true],
  ['a tag', item('Sambal', { tags: ['Pedas'] }), 'pedas', true],
])('a search finds goods by %s', (_, goods, query, isFound) => {
  expect(matchesSearch(goods, query)).toBe(isFound);
});

test('a scan opens what is on sale rather than what has left the list', () => {
  expect(itemOfCode('8990001112223', [old, oil])).toBe(oil);
  expect(itemOfCode('999', [old, oil])).toBeUndefined();
});
