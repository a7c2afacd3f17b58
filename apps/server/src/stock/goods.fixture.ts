/*
 * Puts one tracked good on sale in a test shop and returns its ids with short ways to sell,
 * receive and look up what is left. Sales and the opening count go straight to the ledger,
 * deliveries through the HTTP route as the owner.
 */
import { randomUUID } from 'node:crypto';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import type { TestBusiness } from '../testing/startTestServer.ts';
import { bookCount, bookMove, levelOf } from './ledger.ts';

/** Goods of a shop, of which so many are on the shelf. */
export function someGoods(
  shop: TestBusiness,
  counted: number | null,
  about: {
    tracks_batches?: boolean;
    tracks_serials?: boolean;
    kind?: string;
    weight_unit_label?: string;
    unit_cost_minor?: number;
    base_unit_label?: string;
  } = {},
) {
  const { db, outlet } = shop;
  // At a price of 0 sales bring in nothing. `about` is spread last and may replace these values,
  // such as `kind`.
  const milk = { kind: 'good', name_localized: { 'id-ID': 'Susu' }, unit_price_minor: 0 };
  const item = addItem(db, { ...milk, is_sellable: true, is_inventory_tracked: true, ...about });
  const { id } = db.insert(itemVariants, { item_id: item.id, unit_price_minor: 0 });
  const shelf = { outlet_id: outlet.id, item_variant_id: id };
  // With null nothing is booked and the stock stays unknown, while 0 is a count that found none.
  if (counted !== null) bookCount(db, { ...shelf, counted, at: '2026-01-01T00:00:00.000Z' });
  return {
    id,
    item,
    shelf,
    left: (outlet_id = outlet.id) => levelOf(db, { ...shelf, outlet_id })?.quantity,
    sell: (quantity: number, at = new Date().toISOString()) =>
      bookMove(db, { ...shelf, kind: 'sold', quantity: -quantity, at }),
    receive: (line: object, client_event_id = randomUUID()) =>
      shop.owner.post('/v1/inventory/receive', {
        client_event_id,
        outlet_id: outlet.id,
        lines: [{ item_variant_id: id, ...line }],
      }),
  };
}
