import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { menuPrice } from '@meradin/domain/catalog/menuPrice';
import { leastToAdd, lineMinOrder } from '@meradin/domain/catalog/minOrder';
import { isOffered, isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import { isOrderedAlone } from '@meradin/domain/catalog/orderedAlone';
import { tempOutAt } from '@meradin/domain/catalog/tempOut';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { leftToOrder } from '@meradin/domain/stock/leftToOrder';
import { snapshotAfterOpenBills } from '@meradin/domain/stock/openBills';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import { levelsToStockMap } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { businessDefaults, catalogItems } from '../catalog/catalogItems.ts';
import { items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { levelsOf } from '../stock/levels.ts';

/** Something that guests read about, at the prices of their channel. */
export interface GuestDish {
  item: CatalogItem;
  sizes: GuestSize[];
  /** Of one, where it comes in one size. */
  price: number;
  /** Somebody has to put it together, weigh it or say what it costs. */
  isByStaff: boolean;
  /** Nothing of it is left for now. */
  isOut: boolean;
  /** Of those that were asked about, the hours at which it is sold. */
  hours: readonly Date[];
}

export interface GuestSize {
  size: ItemVariant;
  /** Nothing of it can be had while this is 0. */
  left: number;
  /** How many have to be ordered at once, beside what the guests have already. */
  minimum: number;
  /** More at once is a joke, or something to talk about. */
  most: number;
  /** What counts together towards it. */
  together: string;
  priceOf(quantity: number): number;
}

/** Where guests eat what they order by themselves: its price and taxes depend on it, and whether they may have it. */
export type GuestChannel = 'dine_in' | 'takeaway';

export interface AboutMenu {
  channel?: GuestChannel;
  ids?: readonly string[];
  /** When they would get it; by default now. */
  hours?: readonly Date[];
  ordered?: readonly Ordered[];
}

/** What stands on the bill that guests go on with. */
export interface Ordered {
  itemId: string;
  variantId: string;
  qty: number;
}

const MOST_AT_ONCE = 20;
/** Of snack boxes that are sold from fifty on, somebody wants two hundred. */
const MOST_TIMES = 10;

/** What guests see of the menu. What is sold out stays there, marked. */
export function guestDishes(
  db: Db,
  outlet: Outlet,
  now: Date,
  { channel = 'dine_in', ids, hours = [now], ordered = [] }: AboutMenu = {},
): GuestDish[] {
  const rows = db.list(items, { archived_at: null, ...(ids && { id: [...ids] }) });
  // What guests may not order by themselves at the table, they may not order from home either.
  const offer = {
    outletId: outlet.id,
    channels: ['qr_menu', channel],
    utcOffsetMin: utcOffsetOf(outlet),
  } as const;
  const all = catalogItems(db, rows, businessDefaults(db, ''));
  const isOutNow = (item: CatalogItem) => isTempOutActive(tempOutAt(item, outlet.id).temp_out_until, now);
  const byId = new Map(all.map((item) => [item.id, item]));
  /** As at the till: something that has to come with it is sold out. */
  const lacksParts = (item: CatalogItem) =>
    isBundle(item) &&
    whatIsShort(
      (item.bundle_slots ?? []).map(({ name, min_pick: minPick, options }) => ({
        name,
        minPick,
        options: options.flatMap(({ item_id = '' }) => {
          const part = byId.get(item_id);
          return part?.is_sellable && isSoldAtOutlet(part, outlet) ? { isOut: isOutNow(part) } : [];
        }),
      })),
    ) !== null;
  const offered = all
    .filter((item) => item.is_sellable && (isOrdered(item) || isAskedFor(item)))
    .map((item) => ({ item, sold: hours.filter((hour) => isOffered(item, hour, offer)) }))
    .filter(({ sold }) => sold.length > 0);
  const leftOf = shelf(db, outlet, offered, { now, isBasket: ids !== undefined });
  // Without prices of their own, guests at a table pay what the table pays.
  const priced = { channel: channel === 'dine_in' ? ('qr_menu' as const) : channel };
  return offered.map(({ item, sold }) => {
    const isOut = isOutNow(item) || lacksParts(item);
    return {
      item,
      isOut,
      isByStaff: !isOrdered(item),
      hours: sold,
      price: menuPrice(item, priced),
      sizes: (item.variants ?? []).map((size) => ({
        size,
        left: isOut ? 0 : leftOf(item, size.id),
        minimum: leastToAdd(item, size.id, ordered),
        most: Math.max(MOST_AT_ONCE, MOST_TIMES * (lineMinOrder(item, size.id).minOrderQty ?? 0)),
        together: lineMinOrder(item, size.id).minOrderVariantId ?? item.id,
        priceOf: (quantity) => menuPrice(item, { ...priced, sizeId: size.id, quantity }),
      })),
    };
  });
}

const isOrdered = (item: CatalogItem): boolean => isOrderedAlone(item) && item.variants?.length !== 0;

/** It stands on the menu all the same: half of it may be packages. */
const isAskedFor = (item: CatalogItem): boolean =>
  isBundle(item) || item.kind === 'weight' || (item.kind === 'menu_item' && item.price_is_minimum === true);

/** How many of a size may still be ordered. Of a basket only its own dishes are looked up: guests ask again and again. */
function shelf(
  db: Db,
  outlet: Outlet,
  dishes: readonly Pick<GuestDish, 'item'>[],
  { now, isBasket }: { now: Date; isBasket: boolean },
): (item: CatalogItem, sizeId: string) => number {
  if (oversellAllowed(outlet)) return () => Number.POSITIVE_INFINITY;
  const { id: outlet_id } = outlet;
  const asked = isBasket
    ? dishes.map(({ item: { id: item_id } }) => ({ outlet_id, item_id }))
    : [{ outlet_id }];
  const stock = levelsToStockMap(asked.flatMap((query) => levelsOf(db, query, false).levels));
  const spokenFor = heldForOthers(db, outlet_id, now);
  return ({ id }, sizeId) => {
    const snapshot = stock.get(id);
    const left = leftToOrder(snapshot && snapshotAfterOpenBills(snapshot, id, null), sizeId);
    return Math.max(0, left - (spokenFor.get(sizeId) ?? 0));
  };
}

/** So long it takes to the counter and through its queue. */
const WAITS_MS = 15 * 60_000;

/** By size, what guests have ordered by phone where they pay first, and are on their way to pay. */
function heldForOthers(db: Db, outlet: string, now: Date): ReadonlyMap<string, number> {
  const held = db.select<{ size: string; quantity: number }>(
    `SELECT line.item_variant_id AS size, SUM(line.quantity) AS quantity
     FROM guest_rounds round CROSS JOIN order_items line
       ON line.order_id = round.order_id AND line.batch_id = round.id AND line.kitchen_state = 'held'
     WHERE round.outlet_id = :outlet AND round.created_at >= :since AND round.due_at IS NULL
     GROUP BY 1`,
    { outlet, since: new Date(now.getTime() - WAITS_MS).toISOString() },
  );
  return new Map(held.map(({ size, quantity }) => [size, quantity]));
}
