import type { OrderItemRow } from '../bills/rows.ts';

/** Without the dust of fractions. */
export const without = (quantity: number, gone: number): number =>
  Math.max(0, Number((quantity - gone).toFixed(6)));

/** How much of a line the kitchen still has to make, or has made. */
export const leftToMake = ({ quantity, not_made }: OrderItemRow): number =>
  without(quantity, not_made?.quantity ?? 0);
