import { isAvailableNow, isTempOutActive, type SellingTimes } from '@meradin/domain/catalog/availability';
import { sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import { lineMinOrder } from '@meradin/domain/catalog/minOrder';
import { tempOutAt } from '@meradin/domain/catalog/tempOut';
import { pickQtyTier } from '@meradin/domain/money/qtyTiers';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { businessDefaults, catalogItems } from '../catalog/catalogItems.ts';
import { items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { levelsOf } from '../stock/levels.ts';

/** Something that guests may order by themselves, at the prices of their channel. */
export interface GuestDish {
  item: CatalogItem;
  sizes: GuestSize[];
}

export interface GuestSize {
  size: ItemVariant;
  /** Nothing of it can be had while this is 0. */
  left: number;
  minimum: number;
  priceOf(quantity: number): number;
}

/** Where guests eat what they order by themselves: its price and taxes depend on it, and whether they may have it. */
export type GuestChannel = 'dine_in' | 'takeaway';

/** A person has to weigh, set up or look after everything else. */
const ORDERED_ALONE = ['menu_item', 'good'];

/** What guests see at this moment. What is sold out stays on the menu, marked. */
export function guestDishes(
  db: Db,
  outlet: Outlet,
  now: Date,
  { channel = 'dine_in', ids }: { channel?: GuestChannel; ids?: readonly string[] } = {},
): GuestDish[] {
  const rows = db.list(items, { archived_at: null, ...(ids && { id: [...ids] }) });
  const offered = catalogItems(db, rows, businessDefaults(db, '')).filter(
    (item) => isOffered(item, outlet, channel) && isSoldAt(item, outlet, now),
  );
  const leftOf = shelf(db, outlet, offered, ids !== undefined);
  return offered.map((item) => ({
    item,
    sizes: (item.variants ?? []).map((size) => ({
      size,
      left: isTempOutActive(tempOutAt(item, outlet.id).temp_out_until, now) ? 0 : leftOf(size.id),
      minimum: lineMinOrder(item, size.id).minOrderQty ?? 1,
      priceOf: (quantity) => priceOf(item, size, channel, quantity),
    })),
  }));
}

function isOffered(item: CatalogItem, outlet: Outlet, channel: GuestChannel): boolean {
  // What guests may not order by themselves at the table, they may not order from home either.
  const needed: string[] = channel === 'takeaway' ? ['qr_menu', 'takeaway'] : ['qr_menu'];
  const isHidden = item.outlet_channels?.some(
    (row) => row.outlet_id === outlet.id && needed.includes(row.channel) && !row.is_active,
  );
  return (
    ORDERED_ALONE.includes(item.kind) &&
    item.is_sellable &&
    !isHidden &&
    !item.price_is_minimum &&
    !item.tracks_serials &&
    item.variants?.length !== 0
  );
}

function isSoldAt(item: SellingTimes, outlet: Outlet, now: Date): boolean {
  const utcOffsetMin = utcOffsetOf(outlet);
  const times = { ignoreTempOut: true, utcOffsetMin };
  const { availability_windows, ...others } = item;
  // Windows go by the clock of the device, and this one may stand anywhere.
  const there = new Date(now.getTime() + (utcOffsetMin + now.getTimezoneOffset()) * 60_000);
  return isAvailableNow(others, now, times) && isAvailableNow({ availability_windows }, there, times);
}

/** Without prices of their own, guests at a table pay what the table pays. */
function priceOf(item: CatalogItem, size: ItemVariant, served: GuestChannel, quantity: number): number {
  const tiers = item.qty_price_tiers
    .filter((tier) => tier.is_active && tier.item_variant_id === size.id)
    .map((tier) => ({
      channel: tier.channel ?? null,
      minQty: tier.min_qty,
      unitPriceMinor: tier.unit_price_minor,
    }));
  const channel = served === 'dine_in' ? 'qr_menu' : served;
  const hasOwn = item.channel_prices.some((price) => price.is_active && price.channel === channel);
  return pickQtyTier(tiers, channel, quantity) ?? sizePriceFor(item, size, hasOwn ? channel : served);
}

/**
 * How many of a size may still be ordered. What nobody has counted has no end, nor what is made when it is ordered. Of a
 * basket only its own dishes are looked up: guests ask again with each change.
 */
function shelf(
  db: Db,
  { id: outlet_id }: Outlet,
  dishes: readonly CatalogItem[],
  isBasket: boolean,
): (sizeId: string) => number {
  const tracked = dishes.filter((item) => item.is_inventory_tracked);
  const asked = isBasket ? tracked.map(({ id: item_id }) => ({ outlet_id, item_id })) : [{ outlet_id }];
  const counted = (tracked.length > 0 ? asked : [])
    .flatMap((query) => levelsOf(db, query, false).levels)
    .filter(({ never_counted, is_derived }) => !never_counted && !is_derived);
  const left = new Map(
    counted.map(({ item_variant_id, quantity, held_in_open_bills }) => [
      item_variant_id,
      Math.max(0, Math.floor(Number(quantity) - Number(held_in_open_bills?.qty ?? 0))),
    ]),
  );
  return (sizeId) => left.get(sizeId) ?? Number.POSITIVE_INFINITY;
}
