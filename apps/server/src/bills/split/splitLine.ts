import { randomUUID } from 'node:crypto';
import { shareOfUnits } from '@meradin/domain/money/shareOfUnits';
import type { OrderItemRow } from '../rows.ts';

export const AMOUNTS = [
  'line_subtotal',
  'line_total',
  'line_tax_total',
  'line_discount',
  'engine_line_discount_gross',
  'split_discount_share',
] as const;

/** The line without some of its units, and a new one with them. What doesn't divide stays with the first. */
export function splitLine(line: OrderItemRow, units: number): [kept: OrderItemRow, taken: OrderItemRow] {
  const kept = { ...line, quantity: line.quantity - units };
  const taken = { ...line, id: randomUUID(), quantity: units, line_add_on_minor: undefined };
  for (const field of AMOUNTS) {
    const amount = line[field];
    if (amount === undefined) continue;
    const part = shareOfUnits(amount, units, line.quantity);
    taken[field] = part;
    kept[field] = amount - part;
  }
  // Each amount rounded by itself may miss the total by a rupiah.
  if (totalOf(line) === line.line_total) {
    taken.line_total = totalOf(taken);
    kept.line_total = line.line_total - taken.line_total;
  }
  return [kept, taken];
}

/** What a line's own amounts come to. */
export const totalOf = ({ line_subtotal, line_discount = 0, line_tax_total = 0 }: OrderItemRow): number =>
  line_subtotal - line_discount + line_tax_total;
