import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import type { OrderItemRow } from './rows.ts';

/** What the line costs by its price, before discounts. */
export const grossOf = ({ unit_price_minor, quantity, line_add_on_minor = 0 }: OrderItemRow): number =>
  lineGrossMinor(unit_price_minor, quantity) + line_add_on_minor;

export const isStanding = ({ kitchen_state }: OrderItemRow): boolean => kitchen_state !== 'cancelled';

/** Quantities travel as decimal text, in millionths at the finest. */
export const quantityText = (quantity: number): string => String(Number(quantity.toFixed(6)));
