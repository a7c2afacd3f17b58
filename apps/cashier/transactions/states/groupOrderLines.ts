import type { RecentOrderLine } from '../../api/transactions/recentOrders';

const appearance = (line: RecentOrderLine): string =>
  JSON.stringify([
    line.name,
    line.variant_name_localized ?? '',
    line.unit_price,
    line.modifiers,
    line.note ?? '',
    line.allergy ?? false,
    line.cancelled,
    line.replaced ?? '',
  ]);

/** A guest who ordered the same twice reads it once, in the place where it was ordered first. */
export function groupOrderLines(lines: readonly RecentOrderLine[]): RecentOrderLine[] {
  const groups = new Map<string, RecentOrderLine>();
  for (const line of lines) {
    const key = appearance(line);
    const first = groups.get(key);
    groups.set(key, first ? together(first, line) : line);
  }
  return [...groups.values()];
}

/** Undefined when neither has any. */
const both = <T>(one: T[] | undefined, other: T[] | undefined): T[] | undefined =>
  one || other ? [...(one ?? []), ...(other ?? [])] : undefined;

const together = (one: RecentOrderLine, other: RecentOrderLine): RecentOrderLine => ({
  ...one,
  quantity: addQuantities(one.quantity, other.quantity),
  line_subtotal: one.line_subtotal + other.line_subtotal,
  line_tax_total: one.line_tax_total + other.line_tax_total,
  line_total: one.line_total + other.line_total,
  line_gross:
    one.line_gross === undefined && other.line_gross === undefined
      ? undefined
      : (one.line_gross ?? 0) + (other.line_gross ?? 0),
  promotions: both(one.promotions, other.promotions),
  serials: both(one.serials, other.serials),
});

/** Weights have at most six decimals, and 0.1 and 0.2 make 0.3. */
const addQuantities = (one: string, other: string): string =>
  String(Number(((Number(one) || 0) + (Number(other) || 0)).toFixed(6)));
