import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { addAmounts } from '@meradin/domain/money/amounts';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { grossOf, isTime } from '../bills/lines.ts';
import type { OrderItemRow } from '../bills/rows.ts';
import { bundleSlotsOf } from '../catalog/bundleRows.ts';
import { itemChanges } from '../catalog/itemChanges.ts';
import { type ItemRow, items } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { knownSince, leastPrices, type Sold } from './leastPrice.ts';
import { optionPrices } from './optionPrices.ts';

/** How much less each line costs than anybody could pay for it since it was ordered, or was promised for it. */
export function belowMenu(db: Db, lines: readonly OrderItemRow[], sold: Sold): number[] {
  const itemIds = lines.map(({ item_id }) => item_id);
  const itemOf = lookUp(db, items, itemIds);
  const changesOf = lookUpBy(db, itemChanges, 'item_id', itemIds);
  const lowest = leastPrices(db, lines, changesOf, sold);
  const options = optionPrices(db, lines);
  const lineOf = new Map(lines.map((line) => [line.id, line]));

  /** The item that the line is, when that is a package. */
  const packageOf = (line: OrderItemRow | undefined) => {
    const item = itemOf(line?.item_id);
    return item && isBundle(item) ? item : undefined;
  };
  const partsOf = (whole: OrderItemRow) => lines.filter((line) => line.parent_order_item_id === whole.id);
  const slotsOf = bundleSlotsOf(
    db,
    lines.flatMap((line) => packageOf(line)?.id ?? []),
  );
  /** What a package's parts cost beyond it: their extra charges, and all of what it doesn't offer or not so often. */
  const extrasOf = (item: ItemRow, whole: OrderItemRow) => {
    if (item.updated_at > knownSince(whole, sold)) return 0;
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
