import type { Telling } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { bookMove, stockMoves } from '../stock/ledger.ts';
import { drawsOf } from '../stock/recipes/lineDraws.ts';
import {
  type ListingRow,
  type MarketplaceLineRow,
  type MarketplaceOrderRow,
  marketplaceLines,
  marketplaceListings,
  marketplaceOrders,
  marketplaceShops,
  type ShopRow,
} from './rows.ts';

/** What a marketplace says of an order, each time all of it. */
export interface OrderNews
  extends Pick<MarketplaceOrderRow, 'external_order_no' | 'status' | 'ordered_at'>,
    Partial<
      Pick<
        MarketplaceOrderRow,
        | 'cancel_requested'
        | 'preorder'
        | 'cod'
        | 'buyer_city'
        | 'buyer_note'
        | 'courier'
        | 'tracking_no'
        | 'ship_by_at'
      >
    > {
  lines: { external_id: string; quantity: number; cancelled?: number }[];
}

/** An order only goes on; of two things that are told the wrong way round, the later one stands. */
const NEXT: Record<MarketplaceOrderRow['status'], readonly MarketplaceOrderRow['status'][]> = {
  to_pack: ['shipped', 'completed', 'returned', 'cancelled'],
  shipped: ['completed', 'returned'],
  completed: ['returned'],
  cancelled: [],
  returned: [],
};

const UNSAID = {
  cancel_requested: false,
  preorder: false,
  cod: false,
  buyer_city: '',
  buyer_note: '',
  courier: '',
  tracking_no: '',
  ship_by_at: null,
  shipped_at: null,
  completed_at: null,
  ended_at: null,
};

/** Writes it down, and moves the goods once each, however often the same is told. */
export function hearOfOrder(
  call: Telling,
  shop: ShopRow,
  { lines, ...news }: OrderNews,
): MarketplaceOrderRow {
  const { db, now, publish } = call;
  const { external_order_no, status } = news;
  const known = db.first(marketplaceOrders, { shop_id: shop.id, external_order_no });
  const order =
    known ??
    db.insert(marketplaceOrders, {
      ...UNSAID,
      ...news,
      outlet_id: shop.outlet_id,
      shop_id: shop.id,
      status: 'to_pack' as const,
      buyer_paid_minor: 0,
    });
  const own = linesOf(call, order, lines);
  const wasPacked = order.status !== 'to_pack';
  const goesOn = NEXT[order.status].includes(status);
  const isOver = status !== 'to_pack' && status !== 'shipped';
  const leaves = goesOn && !wasPacked && status !== 'cancelled';
  if (leaves) for (const line of own) takeOut(db, order, line, now);
  const paid = own.reduce((sum, line) => sum + left(line) * line.unit_price_minor, 0);
  const changed = db.update(marketplaceOrders, order.id, {
    ...news,
    status: goesOn ? status : order.status,
    // Whoever still gets the parcel or has their money back wants nothing cancelled any more.
    cancel_requested: (goesOn ? status : order.status) === 'to_pack' && (news.cancel_requested ?? false),
    buyer_paid_minor: paid,
    ...(leaves && { shipped_at: now }),
    ...(goesOn && status === 'completed' && { completed_at: now }),
    ...(goesOn && isOver && { ended_at: now }),
  });
  publish(shop.outlet_id, { kind: 'marketplace_orders_changed' });
  publish(shop.outlet_id, { kind: 'stock_changed' });
  return changed;
}

/** Units that the buyer gets, or has got. */
export const left = ({ quantity, cancelled }: MarketplaceLineRow): number =>
  Math.max(0, quantity - cancelled);

function linesOf(
  { db }: Telling,
  order: MarketplaceOrderRow,
  told: OrderNews['lines'],
): MarketplaceLineRow[] {
  const known = db.list(marketplaceLines, { marketplace_order_id: order.id });
  return told.map(({ external_id, quantity, cancelled = 0 }) => {
    const listing =
      db.first(marketplaceListings, { shop_id: order.shop_id, external_id }) ?? refuse(404, 'not_found');
    const line = known.find(({ listing_id }) => listing_id === listing.id);
    if (!line) {
      return db.insert(marketplaceLines, {
        marketplace_order_id: order.id,
        listing_id: listing.id,
        title: listing.title,
        quantity,
        cancelled,
        unit_price_minor: listing.price_minor,
        returned: { good: 0, damaged: 0, not_returned: 0 },
      });
    }
    // The parcel is closed: what is cancelled later comes back as a return.
    return order.status === 'to_pack' ? db.update(marketplaceLines, line.id, { quantity, cancelled }) : line;
  });
}

/** The courier has it. A wrong count doesn't stop the parcel. */
function takeOut(db: Db, { outlet_id }: MarketplaceOrderRow, line: MarketplaceLineRow, at: string): void {
  const { item_variant_id } = db.get(marketplaceListings, line.listing_id);
  const quantity = left(line);
  if (!item_variant_id || quantity === 0) return;
  const source = { source_id: line.id, source_quantity: quantity, outlet_id, at };
  for (const draw of drawsOf(db, { item_variant_id, quantity }))
    bookMove(db, {
      ...source,
      item_variant_id: draw.item_variant_id,
      quantity: -draw.quantity,
      kind: 'sold',
    });
}

/** Says what is sold there. Parcels that were packed by hand and have left since took it off the shelf, too. */
export function linkListing({ db, publish }: Telling, listing: ListingRow, item_variant_id: string): void {
  db.update(marketplaceListings, listing.id, { item_variant_id });
  const { outlet_id } = db.get(marketplaceShops, listing.shop_id);
  for (const line of listing.item_variant_id ? [] : db.list(marketplaceLines, { listing_id: listing.id })) {
    const order = db.get(marketplaceOrders, line.marketplace_order_id);
    if (!order.shipped_at) continue;
    takeOut(db, order, line, order.shipped_at);
    bringBack({ db, now: order.ended_at ?? order.shipped_at }, order, line, line.returned);
  }
  publish(outlet_id, { kind: 'marketplace_orders_changed' });
  publish(outlet_id, { kind: 'stock_changed' });
}

/** At the cost at which they left. What came back spoilt is no stock, but its loss is known. */
export function bringBack(
  { db, now }: Pick<Telling, 'db' | 'now'>,
  { outlet_id }: MarketplaceOrderRow,
  line: MarketplaceLineRow,
  { good, damaged }: { good: number; damaged: number },
): void {
  const taken = db
    .list(stockMoves, { source_id: line.id, kind: 'sold' })
    .filter(({ quantity }) => quantity < 0);
  for (const { item_variant_id, quantity, source_quantity, unit_cost_micros, cost_source } of taken) {
    const each = -quantity / source_quantity!;
    const move = { outlet_id, item_variant_id, unit_cost_micros, cost_source, source_id: line.id, at: now };
    bookMove(db, { ...move, kind: 'sold', quantity: each * (good + damaged) });
    bookMove(db, { ...move, kind: 'waste', quantity: -each * damaged });
  }
}
