import type { CatalogCategory } from '@meradin/wire/categories';
import type { CatalogItem } from '@meradin/wire/items';
import { fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { buildCatalogMaps } from '../catalog/catalogMaps';
import { catalogLoad } from '../catalog/catalogStore';
import { projectCatalog } from '../catalog/projectCatalog';
import { renderInTill } from '../testing/renderInTill';
import { swapCart } from './cartStore';
import { SellView } from './SellView';

const item = (id: string, name: string, unit_price_minor: number, more: Partial<CatalogItem> = {}) =>
  ({
    id,
    name_localized: { 'id-ID': name },
    unit_price_minor,
    kind: 'menu_item',
    is_sellable: true,
    is_inventory_tracked: false,
    channel_prices: [],
    qty_price_tiers: [],
    ...more,
  }) as unknown as CatalogItem;
const category = (id: string, name: string, display_order: number) =>
  ({ id, name_localized: { 'id-ID': name }, display_order }) as CatalogCategory;

const maps = buildCatalogMaps(
  [
    item('latte', 'Kafe Latte', 28_000, { category_id: 'coffee' }),
    item('donut', 'Donat Gula', 22_500, { category_id: 'cake' }),
    item('cake', 'Bolu Pandan', 20_000, { category_id: 'cake', temp_out_until: '2999-01-01T00:00:00Z' }),
  ],
  [category('coffee', 'Kopi', 0), category('cake', 'Kue', 1)],
);

beforeEach(() => {
  swapCart({});
  catalogLoad.set({ status: 'ok', data: projectCatalog(maps, 'id-ID') });
  renderInTill(<SellView />);
});

const tap = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const order = () => screen.getByTestId('order-pane').textContent;

test('taps add up on one line, steps change it, and the total follows', () => {
  for (const name of [/^Kafe Latte/, /^Kafe Latte/, /^Donat Gula/, /^Kafe Latte/]) tap(name);
  expect(order()).toContain('84.000');
  expect(order()).toContain('TotalRp 106.500');

  fireEvent.click(screen.getAllByRole('button', { name: 'Kurangi satu' })[1]!);
  expect(order()).not.toContain('Donat Gula');
  expect(order()).toContain('TotalRp 84.000');
});

test('what is sold out stays in its place and says so', () => {
  tap(/^Bolu Pandan.*Habis/);
  expect(screen.getByText('Bolu Pandan sedang habis')).toBeTruthy();
  expect(order()).toContain('TotalRp 0');
});

test('a cleared order can be taken back, but not into the next one', () => {
  tap(/^Kafe Latte/);
  tap(/^Kosongkan/);
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 28.000');

  tap(/^Kosongkan/);
  tap(/^Donat Gula/);
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 22.500');
});
