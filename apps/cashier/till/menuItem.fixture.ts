import type { CatalogItem } from '@meradin/wire/catalog/items';

/** Something plain from the menu; a test names what matters to it. */
export const aMenuItem = (name: string, price: number, more: Partial<CatalogItem> = {}): CatalogItem => ({
  id: name,
  name_localized: { 'id-ID': name },
  kind: 'menu_item',
  unit_price_minor: price,
  is_sellable: true,
  is_inventory_tracked: false,
  channel_prices: [],
  qty_price_tiers: [],
  updated_at: '2027-01-01T00:00:00.000Z',
  ...more,
});
