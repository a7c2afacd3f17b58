/*
 * Sorts an outlet's marketplace orders into the sections that the staff work through, from what
 * has to be answered first to what is over. Orders are fetched by status and go through readOrders
 * together, and the views, actions, badges, return tasks and shortages are then worked out from
 * that one reading. Nothing is written here. badgeOf is shared with the pick list, so both show
 * the same mark on an order.
 */
import type {
  MarketplaceInbox,
  MarketplaceOrder,
  ReturnTask,
  StockShort,
} from '@meradin/wire/marketplace/marketplaceOrders';
import type { Db } from '../core/store/store.ts';
import { freeStock } from '../stock/promised.ts';
import { isUnlinked, type ReadLine, readOrders } from './readOrders.ts';
import { openReturn } from './returnTask.ts';
import { type MarketplaceOrderRow, marketplaceOrders, marketplaceShops } from './rows.ts';

/** So long people look for what is over. */
const DONE_SHOWN_MS = 30 * 86_400_000;

export function inboxOf(db: Db, outlet_id: string, now: string): MarketplaceInbox {
  const of = (status: MarketplaceOrderRow['status'][]) => db.list(marketplaceOrders, { outlet_id, status });
  const toPack = of(['to_pack']);
  // Written as ISO text because ended_at is compared as text, in the query and again in the filter
  // below. If now is midnight UTC on 31 January, the window opens at midnight UTC on 1 January.
  const since = new Date(Date.parse(now) - DONE_SHOWN_MS).toISOString();
  const ended = db.where(
    marketplaceOrders,
    `outlet_id = :outlet AND status IN ('completed', 'cancelled') AND ended_at >= :since ORDER BY ordered_at`,
    { outlet: outlet_id, since },
  );
  // Returned orders come in whatever their age, because goods may still have to be accounted for
  // long after the window has closed.
  const over = [...ended, ...of(['returned'])];
  const shipped = of(['shipped']);
  const read = readOrders(db, [...toPack, ...shipped, ...over]);
  const view = (order: MarketplaceOrderRow): MarketplaceOrder => viewOf(order, read);
  // The task is worked out once for each order here, since both the filter and the answer below
  // need it.
  const done = over.map((order) => ({ order, return_task: taskOf(db, order, read) }));
  // One order can stand in both 'tindakan' and 'dikemas'. In the last section an old order stays
  // as long as it has a return task, and whatever ended last comes first; this relies on ended_at
  // being set for everything that is over, which hearOfOrder does on the way into such a status.
  return {
    sections: [
      {
        id: 'tindakan',
        orders: toPack.flatMap((order) =>
          actionsOf(order, read.linesOf(order)).map((action) => ({ ...view(order), action })),
        ),
      },
      { id: 'dikemas', orders: toPack.map(view) },
      { id: 'dikirim', orders: shipped.map(view) },
      {
        id: 'selesai',
        orders: done
          .filter(({ order, return_task }) => return_task || order.ended_at! >= since)
          .sort((a, b) => (a.order.ended_at! < b.order.ended_at! ? 1 : -1))
          .map(({ order, return_task }) => ({
            ...view(order),
            status: order.status as 'completed',
            ...(return_task && { return_task }),
          })),
      },
    ],
    shops: db.list(marketplaceShops, { outlet_id }).map(({ id, platform, name, is_receiving }) => ({
      id,
      platform,
      is_receiving,
      shop_name: name,
    })),
    stock_short: shortOf(db, outlet_id, toPack, read),
  };
}

type Read = ReturnType<typeof readOrders>;

/** What keeps a parcel from being packed: the first is for whoever packs, the others are the owner's. */
function actionsOf(
  { cancel_requested }: MarketplaceOrderRow,
  lines: readonly ReadLine[],
): NonNullable<MarketplaceOrder['action']>[] {
  // The caller makes one entry of each action, so an order whose buyer wants to cancel and that
  // also has an unlinked line is listed three times.
  return [
    ...(cancel_requested ? (['hold_packing', 'answer_cancellation'] as const) : []),
    ...(lines.some(isUnlinked) ? (['link_listing'] as const) : []),
  ];
}

export function badgeOf(
  { status, cancel_requested }: MarketplaceOrderRow,
  lines: readonly ReadLine[],
): Pick<MarketplaceOrder, 'pack_badge'> {
  // A wish to cancel outranks a missing link: there is room for one badge, and linking is
  // pointless if the parcel may not go.
  if (status !== 'to_pack') return {};
  if (cancel_requested) return { pack_badge: 'minta_batal' };
  return lines.some(isUnlinked) ? { pack_badge: 'belum_terhubung' } : {};
}

function viewOf(order: MarketplaceOrderRow, { shopOf, linesOf }: Read): MarketplaceOrder {
  const { id, external_order_no, ship_by_at, preorder, cod, buyer_city, buyer_paid_minor } = order;
  const { buyer_note, courier, tracking_no } = order;
  const shop = shopOf(order);
  const lines = linesOf(order);
  return {
    id,
    external_order_no,
    preorder,
    cod,
    buyer_city,
    buyer_paid_minor,
    platform: shop.platform,
    shop_name: shop.name,
    items: lines.map(({ name, title, quantity, cancelled }) => ({ name, title, quantity, cancelled })),
    item_count: lines.reduce((sum, { units }) => sum + units, 0),
    ...badgeOf(order, lines),
    ...(ship_by_at && { ship_by_at }),
    ...(buyer_note && { buyer_note }),
    ...(courier && { courier }),
    ...(tracking_no && { tracking_no }),
  };
}

const taskOf = (db: Db, order: MarketplaceOrderRow, { linesOf }: Read): ReturnTask | undefined =>
  order.status === 'returned' ? openReturn(db, order, linesOf(order)) : undefined;

/** Buyers who want to cancel get nothing packed for them. */
function shortOf(
  db: Db,
  outlet_id: string,
  toPack: readonly MarketplaceOrderRow[],
  { linesOf }: Read,
): StockShort[] {
  // Needs are added up by variant over all waiting orders, because each order alone may be covered
  // while together they are not: orders for 3 and 2 of the same variant need 5.
  const needs = new Map<string, StockShort>();
  for (const order of toPack.filter(({ cancel_requested }) => !cancel_requested)) {
    for (const { item_variant_id, name, units } of linesOf(order)) {
      if (!item_variant_id || units === 0) continue;
      const known = needs.get(item_variant_id) ?? {
        order_ids: [],
        item_variant_id,
        name,
        need: 0,
        recorded: 0,
      };
      // Two lines of one order can lead to the same variant; the set names that order once, while
      // the units of both lines count.
      const order_ids = [...new Set([...known.order_ids, order.id])];
      needs.set(item_variant_id, { ...known, order_ids, need: known.need + units });
    }
  }
  // Just what is needed beyond the free stock is reported: 3 needed with 2 free is short, 3 with 3
  // is not.
  return [...freeStock(db, outlet_id, [...needs.keys()])]
    .map(([id, recorded]) => ({ ...needs.get(id)!, recorded }))
    .filter(({ need, recorded }) => need > recorded);
}
