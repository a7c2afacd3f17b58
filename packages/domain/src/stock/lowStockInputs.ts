import type { StockMap, StockSnapshot } from './stockSnapshot.ts';
import { productTotal, productWatched, type SizeFacts, sizeFactsOf, variantOut } from './stockStatus.ts';

/** One candidate for a notice: an item, or one size of it. */
export interface LowStockAlertInput {
  /** The item's id; for a size followed by "~" and the size's. */
  itemId: string;
  quantity: number;
  reorderThreshold: number | null;
  /** False for sizes of an item for which nobody set a minimum. */
  watched?: false;
}

/** What may run low: an item as a whole, or its sizes where they differ. What nobody has counted can't run out. */
export function stockMapAlertInputs(stock: StockMap): LowStockAlertInput[] {
  const inputs: LowStockAlertInput[] = [];
  for (const [itemId, snapshot] of stock) {
    const { neverCounted, byVariant, quantity, reorderThreshold } = snapshot;
    if (neverCounted) continue;
    // Of 20,000 goods nearly all have a single size, and each sale asks again.
    if (byVariant.size < 2) inputs.push({ itemId, quantity, reorderThreshold });
    else inputs.push(...inputsOf(itemId, snapshot));
  }
  return inputs;
}

function inputsOf(itemId: string, snapshot: StockSnapshot): LowStockAlertInput[] {
  const facts = sizeFactsOf(snapshot);
  const sizes = [...snapshot.byVariant.keys()].map((id, at) => ({ id, ...(facts[at] as SizeFacts) }));
  const counted = sizes.filter(({ neverCounted }) => !neverCounted);
  const minimum = snapshot.reorderThreshold;
  const quantity = productTotal(sizes);
  const whole = { itemId, quantity, reorderThreshold: minimum };

  const soldOut = counted.filter(variantOut);
  const isMixed = soldOut.length > 0 && quantity > 0;
  const hasOwnMinimum = sizes.some((size) => size.minimum !== undefined);
  const isGone = soldOut.length === counted.length;
  if (!snapshot.uncountedVariants && (isGone || (!hasOwnMinimum && !isMixed))) return [whole];

  return [
    ...(minimum !== null && quantity > 0 ? [whole] : []),
    ...counted.map((size) => ({
      itemId: `${itemId}~${size.id}`,
      quantity: size.quantity,
      reorderThreshold: size.minimum ?? null,
      ...(!productWatched(minimum, sizes) && { watched: false as const }),
    })),
  ];
}
