/*
 * Turns waiting orders into a list for the shelves, grouped by variant, so that one walk serves
 * many parcels. Each order goes one of two ways: if all its goods are linked, its units are spread
 * over the lines of their variants, otherwise the whole order is held back. Names, categories and
 * free stock are looked up at the end, just for the variants that were gathered.
 */
import type {
  HeldPickOrder,
  PickEntry,
  PickLine,
  PickList,
} from '@meradin/wire/marketplace/marketplaceOrders';
import { categories } from '../catalog/categories.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { freeStock } from '../stock/promised.ts';
import { badgeOf } from './inbox.ts';
import { isUnlinked, readOrders } from './readOrders.ts';
import { type MarketplaceOrderRow, marketplaceOrders } from './rows.ts';

/** What to take from the shelves for these orders, or for all that wait. */
export function pickListOf(db: Db, outlet_id: string, now: string, ids: readonly string[]): PickList {
  const outlet = db.get(outlets, outlet_id);
  const today = businessDate(outlet, now);
  // No ids means all waiting orders. An id that is given but no longer waits, or belongs to
  // another outlet, simply finds nothing.
  const orders = db
    .list(marketplaceOrders, { outlet_id, status: 'to_pack' })
    .filter(({ id }) => ids.length === 0 || ids.includes(id));
  const { shopOf, linesOf, itemOf } = readOrders(db, orders);
  // An order is late once its deadline lies before this moment, and never if it has none. It is
  // old if it was placed on an earlier business day, by the outlet's own reckoning.
  const entryOf = (order: MarketplaceOrderRow, units: number): PickEntry => ({
    marketplace_order_id: order.id,
    external_order_no: order.external_order_no,
    shop_name: shopOf(order).name,
    platform: shopOf(order).platform,
    units,
    ...(order.ship_by_at && { ship_by_at: order.ship_by_at }),
    late: order.ship_by_at !== null && order.ship_by_at < now,
    old: businessDate(outlet, order.ordered_at) < today,
    ...(order.buyer_note && { buyer_note: order.buyer_note }),
  });

  const lines = new Map<string, Pick<PickLine, 'orders' | 'cancel_requested'>>();
  const held: HeldPickOrder[] = [];
  for (const order of orders) {
    // Lines with no units left are dropped first, so an unlinked line that was cancelled
    // completely doesn't hold up the rest.
    const own = linesOf(order).filter(({ units }) => units > 0);
    // A single unlinked line holds the whole order, since a parcel can't be packed in part: its
    // linked goods don't appear among the lines either.
    if (own.some(isUnlinked)) {
      // Nobody looks for what its buyer doesn't want any more.
      if (order.cancel_requested) continue;
      const units = own.reduce((sum, line) => sum + line.units, 0);
      const items = own.map(({ name, title, units: quantity }) => ({ name, title, quantity }));
      held.push({ ...entryOf(order, units), ...badgeOf(order, own), items });
      continue;
    }
    for (const { item_variant_id, units } of own) {
      // From here on every line has a variant, because orders with an unlinked one have been dealt
      // with above.
      const line = lines.get(item_variant_id!) ?? { orders: [], cancel_requested: [] };
      // Units of buyers who want to cancel are kept apart under the same variant, so whoever picks
      // can tell them from those that are to go.
      line[order.cancel_requested ? 'cancel_requested' : 'orders'].push(entryOf(order, units));
      lines.set(item_variant_id!, line);
    }
  }

  // What others have ordered at the counter stands there, too, and isn't for these parcels.
  const recordedOf = freeStock(db, outlet_id, [...lines.keys()]);
  return {
    outlet_name: outlet.name,
    lines: [...lines].map(([id, entries]) => {
      // Either may be missing for a variant, so the name is joined from the parts that exist and
      // the other details are left out.
      const { size, item } = itemOf(id);
      const category = db.find(categories, item?.category_id);
      return {
        name: [item?.name_localized['id-ID'], size?.name_localized?.['id-ID']].filter(Boolean).join(' '),
        ...(size?.sku && { sku: size.sku }),
        pick_serial: item?.tracks_serials === true,
        ...(category && { category: category.name_localized['id-ID'] }),
        recorded: recordedOf.get(id) ?? null,
        ...entries,
      };
    }),
    held,
  };
}
