/*
 * Checks taxLost against a small tree in which spa lies under fun and shop stands alone. Each row
 * takes one category away and expects the rate that a single item loses.
 */
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { taxLost } from './taxLost';

const categories = [{ id: 'fun' }, { id: 'spa', parent_id: 'fun' }, { id: 'shop' }] as CatalogCategory[];
const outlet = (rates: Record<string, number>) =>
  ({
    modules: ['pajak_hiburan'],
    vertical: 'service',
    hiburan_config: { version: 1, rates },
  }) as unknown as Outlet;

// In the second row spa has a rate of its own, 500, so losing the 1,000 of fun above it costs the
// item nothing.
test.each([
  ['fun', { fun: 1_000 }, 'spa', 1_000],
  ['fun', { fun: 1_000, spa: 500 }, 'spa', null],
  ['spa', { spa: 500 }, 'spa', 500],
  ['spa', { spa: 500 }, 'shop', null],
  ['shop', { spa: 500 }, 'shop', null],
])('without %s under the rates %j, what stands in %s loses %s', (id, rates, category_id, lost) => {
  const items = [{ category_id }] as CatalogItem[];
  expect(taxLost(id, { categories, items }, [outlet(rates)])).toBe(lost);
});
