/*
 * Writes an item, its stock, a shop and a listing straight into a test business's database, and
 * hands back a function that reports orders through the server's own hearOfOrder. The returned
 * function is bound to that shop and listing. Calling it again with the same number brings further
 * news of the same order, such as returned after shipped.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { addItem, itemVariants } from '../../server/src/catalog/itemRows';
import { hearOfOrder, type OrderNews } from '../../server/src/marketplace/hearOfOrder';
import { marketplaceListings, marketplaceShops } from '../../server/src/marketplace/rows';
import { bookCount } from '../../server/src/stock/ledger';

/**
 * Pads the number to the twelve digits of a UUID's last group, so 7 ends in 000000000007. More
 * than twelve digits would break that shape.
 */
export const anId = (number: number) => `00000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/** A shop on a marketplace that sells umbrellas, of which so many are on the shelf. */
export function openMarketplace({ db, outlet }: TestBusiness, left = 10) {
  const item = addItem(db, {
    kind: 'good',
    name_localized: { 'id-ID': 'Payung' },
    unit_price_minor: 45_000,
    unit_cost_minor: 32_000,
    is_sellable: true,
    is_inventory_tracked: true,
  });
  const { id: item_variant_id } = db.insert(itemVariants, { item_id: item.id, unit_price_minor: 45_000 });
  bookCount(db, { outlet_id: outlet.id, item_variant_id, counted: left, at: '2026-01-01T00:00:00.000Z' });
  const shop = db.insert(marketplaceShops, {
    outlet_id: outlet.id,
    platform: 'shopee',
    name: 'Toko Uji',
    is_receiving: true,
  });
  // Ties the external id used by the default order line to the variant counted above. The
  // listing's price of 55,000 differs from the till's 45,000 and the cost of 32,000, so a test can
  // tell which figure a text is based on.
  db.insert(marketplaceListings, {
    shop_id: shop.id,
    external_id: 'payung',
    title: 'Payung Lipat',
    price_minor: 55_000,
    item_variant_id,
  });
  // The news is spread last and can replace any default. Publishing does nothing, so a test must
  // refresh or emit a signal itself before a till that is already open hears of the change.
  return (external_order_no: string, news: Partial<OrderNews> = {}) =>
    hearOfOrder({ db, now: new Date().toISOString(), publish: () => {} }, shop, {
      external_order_no,
      status: 'to_pack',
      ordered_at: new Date().toISOString(),
      lines: [{ external_id: 'payung', quantity: 3 }],
      ...news,
    });
}
