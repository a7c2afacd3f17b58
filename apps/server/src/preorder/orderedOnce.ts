import { isDeepStrictEqual } from 'node:util';
import { grossOf } from '../bills/lines.ts';
import type { OrderItemRow } from '../bills/rows.ts';

/** Other numbers of the same thing, with the same options, that were ordered before, and what they cost. */
export const orderedOnce = (
  order: readonly OrderItemRow[],
  { item_id, item_variant_id, modifiers }: OrderItemRow,
) =>
  order
    .filter((line) => line.cancel_approval === 'resized')
    .filter((line) => line.item_id === item_id && line.item_variant_id === item_variant_id)
    .filter((line) => isDeepStrictEqual(line.modifiers, modifiers))
    .map((line) => ({ quantity: line.quantity, price_minor: grossOf(line) }));
