/*
 * Turns the stock levels of each item into entries for the low-stock alerts. An item gives
 * nothing, one entry as a whole, or one for each counted size, with the whole sometimes before
 * them. The id of a size is the item's and its own joined by "~".
 */
import type { InventoryLevel } from '@meradin/wire/stock/inventory';
import type { LowStockAlertInput } from '../../shell/notices/stockAlerts';

type Level = Pick<
  InventoryLevel,
  'item_variant_id' | 'quantity' | 'reorder_threshold' | 'variant_min_stock' | 'never_counted'
>;

/** What may run low: an item as a whole, or its sizes where they differ. What nobody has counted can't run out. */
export const stockMapAlertInputs = (stock: ReadonlyMap<string, readonly Level[]>): LowStockAlertInput[] =>
  [...stock].flatMap(([itemId, levels]) => inputsOf(itemId, levels));

const sumOf = (levels: readonly Level[]) => levels.reduce((sum, { quantity }) => sum + Number(quantity), 0);

function inputsOf(itemId: string, levels: readonly Level[]): LowStockAlertInput[] {
  const counted = levels.filter((level) => !level.never_counted);
  if (counted.length === 0) return [];
  // Uncounted sizes count here, so one counted size of two is still reported as a size.
  const hasSizes = levels.length > 1;
  const sizeMinimum = (level: Level) => (hasSizes ? (level.variant_min_stock ?? null) : null);
  // An only size lends its minimum to the whole item, ahead of the shared one: 3 of its own and 5
  // shared give 3.
  const only = hasSizes ? null : (levels[0]?.variant_min_stock ?? null);
  const minimum =
    only ?? levels.findLast((level) => level.reorder_threshold !== null)?.reorder_threshold ?? null;

  const quantity = sumOf(counted);
  const whole = { itemId, quantity, reorderThreshold: minimum };
  const allCounted = counted.length === levels.length;
  const soldOut = counted.filter((level) => Number(level.quantity) <= 0);
  const isGone = soldOut.length === counted.length;
  // Sizes of 0 and 4 are mixed: their sum of 4 would hide that one is gone.
  const isMixed = soldOut.length > 0 && quantity > 0;
  const hasOwnMinimum = levels.some((level) => sizeMinimum(level) !== null);
  if (allCounted && (!hasSizes || isGone || (!hasOwnMinimum && !isMixed))) return [whole];

  const isWatched = minimum !== null || hasOwnMinimum;
  // The whole is added only with a minimum and something left. Sizes of 2 and 4 with 5 shared, one
  // having its own minimum of 3, give 6/5, then 2/3 and 4 without a minimum.
  return [
    ...(minimum !== null && quantity > 0 ? [whole] : []),
    ...counted.map((level) => ({
      itemId: `${itemId}~${level.item_variant_id}`,
      quantity: Number(level.quantity),
      reorderThreshold: sizeMinimum(level),
      ...(!isWatched && { watched: false as const }),
    })),
  ];
}
