import { grossOf } from '../bills/lines.ts';
import type { OrderItemRow } from '../bills/rows.ts';

/** Other numbers of the same thing that were ordered before, and what they cost. */
export const orderedOnce = (order: readonly OrderItemRow[], { item_id, item_variant_id }: OrderItemRow) =>
  order
    .filter((line) => line.cancel_approval === 'resized')
    .filter((line) => line.item_id === item_id && line.item_variant_id === item_variant_id)
    .map((line) => ({ quantity: line.quantity, price_minor: grossOf(line) }));
