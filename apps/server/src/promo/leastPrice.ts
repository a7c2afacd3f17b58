import { effectivePrice, sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import { orderedAt } from '../bills/lines.ts';
import type { OrderItemRow } from '../bills/rows.ts';
import { serviceBookings } from '../booking/rows.ts';
import type { itemChanges } from '../catalog/itemChanges.ts';
import { channelPrices, type ItemRow, itemVariants, qtyPriceTiers } from '../catalog/itemRows.ts';
import { promisedForPlace } from '../classes/placePrice.ts';
import { lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { shareOfPackage } from '../rental/shareOfPackage.ts';

/** A till may sell by the old price until it has heard of the new one. */
const NEWS_MS = 10 * 60_000;
/** Without a connection it hears of nothing. */
const OFFLINE_NEWS_MS = 24 * 60 * 60_000;

export interface Sold {
  /** The appointment that is paid. */
  booking_id?: string | undefined;
  queued?: boolean | undefined;
}

/** What was changed after this, the till of a line may not have known. */
export const knownSince = (line: OrderItemRow, { queued }: Sold): string =>
  new Date(Date.parse(orderedAt(line)) - (queued ? OFFLINE_NEWS_MS : NEWS_MS)).toISOString();

/** The least that anybody could pay for one of an item since a line was ordered, or was promised for it. */
export function leastPrices(
  db: Db,
  lines: readonly OrderItemRow[],
  changesOf: (itemId: string) => readonly RowOf<typeof itemChanges>[],
  sold: Sold,
): (item: ItemRow, line: OrderItemRow) => number {
  const itemIds = lines.map(({ item_id }) => item_id);
  const sizesOf = lookUpBy(db, itemVariants, 'item_id', itemIds);
  const rulesOf = lookUpBy(db, channelPrices, 'item_id', itemIds);
  const tiersOf = lookUpBy(db, qtyPriceTiers, 'item_id', itemIds);
  const promisedFor = promises(db, sold);
  return (item, line) => {
    const all = sizesOf(item.id);
    const own = all.filter(({ id }) => id === line.item_variant_id);
    const sizes = own.length > 0 ? own : all;
    // The item itself says what its smallest size costs.
    const isSized = own.length > 0 && all.length > 1;
    // Each by itself: also a price that another one has replaced was once asked for.
    const prices = rulesOf(item.id).map((rule) => ({
      ...item,
      channel_prices: [rule],
      channel: rule.channel,
    }));
    const since = knownSince(line, sold);
    const before = changesOf(item.id).filter(
      ({ field, changed_at }) => field.endsWith('price_minor') && changed_at > since,
    );
    return Math.min(
      ...(isSized ? [] : [item.unit_price_minor]),
      item.wholesale_price_minor ?? Number.POSITIVE_INFINITY,
      ...sizes.map(({ unit_price_minor }) => unit_price_minor),
      ...prices.flatMap((priced) => [
        ...(isSized ? [] : [effectivePrice(priced, priced.channel)]),
        ...sizes.map((size) => sizePriceFor(priced, size, priced.channel)),
      ]),
      ...tiersOf(item.id)
        .filter(({ min_qty }) => min_qty <= (line.ordered_quantity ?? line.quantity))
        .map(({ unit_price_minor }) => unit_price_minor),
      ...before.flatMap(({ from }) => (typeof from === 'number' ? from : [])),
      ...promisedFor(line),
    );
  };
}

/** What somebody was told a line costs: with their appointment, their place in a class, or their hours of play. */
function promises(db: Db, { booking_id }: Sold): (line: OrderItemRow) => number[] {
  const booking = db.find(serviceBookings, booking_id);
  const booked = booking?.price_mode === 'at_booking' ? booking.lines : [];
  return (line) => {
    const { booking_line_id, item_id, item_variant_id: size, class_enrolment_id: place } = line;
    return [
      ...booked
        .filter(({ id, price_snapshot_minor }) => id === booking_line_id && price_snapshot_minor > 0)
        .filter((told) => told.item_id === item_id && (told.item_variant_id ?? size) === size)
        .map(({ price_snapshot_minor }) => price_snapshot_minor),
      // The class may cost more since they took their place.
      ...(place && item_id ? promisedForPlace(db, place, item_id) : []),
      ...shareOfPackage(db, line),
    ];
  };
}
