import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { effectivePrice, sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import { addAmounts } from '@meradin/domain/money/amounts';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { grossOf, isTime, orderedAt } from '../bills/lines.ts';
import type { OrderItemRow } from '../bills/rows.ts';
import { serviceBookings } from '../booking/rows.ts';
import { bundleSlotsOf } from '../catalog/bundleRows.ts';
import { itemChanges } from '../catalog/itemChanges.ts';
import {
  channelPrices,
  type ItemRow,
  itemModifierGroups,
  items,
  itemVariants,
  modifierGroups,
  modifiers,
  qtyPriceTiers,
} from '../catalog/itemRows.ts';
import { promisedForPlace } from '../classes/placePrice.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { shareOfPackage } from '../rental/shareOfPackage.ts';

/** A till may sell by the old price until it has heard of the new one. */
const NEWS_MS = 10 * 60_000;
/** Without a connection it hears of nothing. */
const OFFLINE_NEWS_MS = 24 * 60 * 60_000;

interface Sold {
  /** The appointment that is paid. */
  booking_id?: string | undefined;
  queued?: boolean | undefined;
}

/** How much less each line costs than anybody could pay for it since it was ordered, or was promised for it. */
export function belowMenu(db: Db, lines: readonly OrderItemRow[], sold: Sold): number[] {
  const itemIds = lines.map(({ item_id }) => item_id);
  const itemOf = lookUp(db, items, itemIds);
  const sizesOf = lookUpBy(db, itemVariants, 'item_id', itemIds);
  const rulesOf = lookUpBy(db, channelPrices, 'item_id', itemIds);
  const tiersOf = lookUpBy(db, qtyPriceTiers, 'item_id', itemIds);
  const changesOf = lookUpBy(db, itemChanges, 'item_id', itemIds);
  const optionOf = lookUp(
    db,
    modifiers,
    lines.flatMap(({ modifier_ids = [] }) => modifier_ids),
  );
  const groupsOf = lookUpBy(db, itemModifierGroups, 'item_id', itemIds);
  const groupOf = lookUp(
    db,
    modifierGroups,
    itemIds.flatMap(groupsOf).map(({ group_id }) => group_id),
  );
  const lineOf = new Map(lines.map((line) => [line.id, line]));
  const knownSince = (line: OrderItemRow) =>
    new Date(Date.parse(orderedAt(line)) - (sold.queued ? OFFLINE_NEWS_MS : NEWS_MS)).toISOString();
  const booking = sold.booking_id ? db.find(serviceBookings, sold.booking_id) : undefined;
  const booked = booking?.price_mode === 'at_booking' ? booking.lines : [];
  const promised = ({ booking_line_id, item_id, item_variant_id: size }: OrderItemRow) =>
    booked
      .filter(({ id, price_snapshot_minor }) => id === booking_line_id && price_snapshot_minor > 0)
      .filter((line) => line.item_id === item_id && (line.item_variant_id ?? size) === size)
      .map(({ price_snapshot_minor }) => price_snapshot_minor);

  /** The class may cost more since they took their place. */
  const forPlace = ({ class_enrolment_id: place, item_id }: OrderItemRow) =>
    place && item_id ? promisedForPlace(db, place, item_id) : [];

  const lowest = (item: ItemRow, line: OrderItemRow): number => {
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
    const since = knownSince(line);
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
      ...promised(line),
      ...forPlace(line),
      ...shareOfPackage(db, line),
    );
  };
  const chosen = ({ modifier_ids = [], modifier_quantities, item_variant_id }: OrderItemRow) =>
    [...new Set(modifier_ids)].map((id) => {
      const option = optionOf(id);
      const price = option?.size_overrides?.[item_variant_id ?? ''] ?? option?.price_delta_minor ?? 0;
      const count = Math.max(0, modifier_quantities?.[modifier_ids.indexOf(id)] ?? 1);
      return { price, count, groupId: option?.group_id };
    });
  /** Those that make a dish cheaper count only where the menu offers them, and as often as guests may choose. */
  const options = (line: OrderItemRow) => {
    const all = chosen(line);
    const dearer = all.filter(({ price }) => price > 0).map(({ price, count }) => price * count);
    const cheaper = groupsOf(line.item_id).flatMap(({ group_id }) => {
      let left = groupOf(group_id)?.selection_max ?? 0;
      return all
        .filter(({ price, groupId }) => price < 0 && groupId === group_id)
        .sort((a, b) => a.price - b.price)
        .map(({ price, count }) => {
          const times = Math.min(left, count);
          left -= times;
          return price * times;
        });
    });
    return addAmounts([...dearer, ...cheaper]);
  };
  /** The item that the line is, when that is a package. */
  const packageOf = (line: OrderItemRow | undefined) => {
    const item = itemOf(line?.item_id ?? null);
    return item && isBundle(item) ? item : undefined;
  };
  const partsOf = (whole: OrderItemRow) => lines.filter((line) => line.parent_order_item_id === whole.id);
  const slotsOf = bundleSlotsOf(
    db,
    lines.flatMap((line) => packageOf(line)?.id ?? []),
  );
  /** What a package's parts cost beyond it: their extra charges, and all of what it doesn't offer or not so often. */
  const extrasOf = (item: ItemRow, whole: OrderItemRow) => {
    if (item.updated_at > knownSince(whole)) return 0;
    const left = new Map(slotsOf(item.id).map(({ id, max_pick }) => [id, max_pick * whole.quantity]));
    return addAmounts(
      partsOf(whole).map((part) => {
        const slot = slotsOf(item.id).find(({ id }) => id === part.bundle_slot_id);
        const offer = slot?.options.find(({ item_variant_id }) => item_variant_id === part.item_variant_id);
        const room = (left.get(slot?.id ?? '') ?? 0) - part.quantity;
        const own = itemOf(part.item_id);
        // Thirds of a dish don't add up to a whole one.
        if (!offer || room < -1e-5) return own ? lineGrossMinor(lowest(own, part), part.quantity) : 0;
        left.set(slot!.id, room);
        return lineGrossMinor(offer.upcharge_minor + options(part), part.quantity);
      }),
    );
  };

  /** Whoever gave a thousandth of a cup gave a cup, unless it was weighed or guests have divided it. */
  const unitsOf = (item: ItemRow, { quantity, cut_parts }: OrderItemRow) => {
    const isChanged = changesOf(item.id).some(({ to }) => Array.isArray(to) && to.includes('kind'));
    return item.kind === 'weight' || cut_parts || isChanged ? quantity : Math.ceil(quantity);
  };

  return lines.map((line) => {
    // Its session priced it, and what was taken off it was judged when it was given.
    if (isTime(line)) return 0;
    const gross = grossOf(line);
    const item = itemOf(line.item_id);
    // A package carries the price of what is in it.
    if (packageOf(lineOf.get(line.parent_order_item_id ?? ''))) return Math.max(0, -gross);
    if (!item) return Math.max(0, -gross);
    const unit = Math.max(0, lowest(item, line) + Math.min(0, options(line)));
    const least = line.measured_grams
      ? Math.floor((unit * line.measured_grams) / 1000)
      : lineGrossMinor(unit, unitsOf(item, line));
    if (!isBundle(item)) return Math.max(0, least - gross);
    const paid = addAmounts([gross, ...partsOf(line).map(grossOf)]);
    return Math.max(0, least + extrasOf(item, line) - paid);
  });
}
