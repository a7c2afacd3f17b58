/*
 * Reads a batch of orders together with their shops, lines, listings, variants and items, and
 * returns functions that answer from those shared lookups. Each lookup takes its keys from the one
 * before it, from line to listing to variant to item, so their order can't change. The lines it
 * hands out are what returnTask.ts works on.
 */
import { items, itemVariants } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { left } from './hearOfOrder.ts';
import {
  type MarketplaceLineRow,
  type MarketplaceOrderRow,
  marketplaceLines,
  marketplaceListings,
  marketplaceShops,
} from './rows.ts';

export interface ReadLine extends MarketplaceLineRow {
  /** Of the linked item; empty while the listing is linked to none. */
  name: string;
  item_variant_id: string | null;
  /** What the buyer gets. */
  units: number;
}

/** Their shops, lines and goods, each read once for all of them. */
export function readOrders(db: Db, orders: readonly MarketplaceOrderRow[]) {
  const shopOf = lookUp(db, marketplaceShops, orders, ({ shop_id }) => shop_id);
  const ids = orders.map(({ id }) => id);
  const lines = db.list(marketplaceLines, { marketplace_order_id: ids });
  const listingOf = lookUp(db, marketplaceListings, lines, ({ listing_id }) => listing_id);
  const sizeOf = lookUp(db, itemVariants, lines, ({ listing_id }) => listingOf(listing_id)?.item_variant_id);
  const itemOf = lookUp(
    db,
    items,
    lines,
    ({ listing_id }) => sizeOf(listingOf(listing_id)?.item_variant_id)?.item_id,
  );
  const linesOf = lookUpBy(db, marketplaceLines, 'marketplace_order_id', ids);
  return {
    shopOf: ({ shop_id }: MarketplaceOrderRow) => shopOf(shop_id)!,
    linesOf: ({ id }: MarketplaceOrderRow): ReadLine[] =>
      linesOf(id).map((line) => {
        const size = sizeOf(listingOf(line.listing_id)?.item_variant_id);
        const item = itemOf(size?.item_id);
        // Missing parts drop out before the join: an item whose variant has no name shows its own
        // name alone, and an unlinked line gives an empty string.
        const names = [item?.name_localized, size?.name_localized].map((name) => name?.['id-ID']);
        return {
          ...line,
          name: names.filter(Boolean).join(' '),
          item_variant_id: size?.id ?? null,
          units: left(line),
        };
      }),
    itemOf: (item_variant_id: string) => {
      const size = sizeOf(item_variant_id);
      return { size, item: itemOf(size?.item_id) };
    },
  };
}

/**
 * A line with no units left is not reported, even when its listing is linked to nothing.
 */
export const isUnlinked = ({ item_variant_id, units }: ReadLine): boolean =>
  item_variant_id === null && units > 0;
