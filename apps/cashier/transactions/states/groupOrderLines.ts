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
    line.cancel_reason ?? '',
    line.replaced ?? '',
    line.played_from ?? '',
    // What people earn on has its own people, each wash its own weight, and each part of a dish its own price.
    line.staff_slot === 'service' || line.staff || line.measured_grams || line.cut_parts ? line.id : '',
  ]);

/** A package has its parts with it. */
export type SoldLine = RecentOrderLine & { parts?: readonly RecentOrderLine[] };

function withParts(lines: readonly RecentOrderLine[]): SoldLine[] {
  const ids = new Set(lines.map(({ id }) => id));
  const parts = lines.filter(({ parent_order_item_id: parent }) => parent && ids.has(parent));
  if (parts.length === 0) return [...lines];
  return lines
    .filter((line) => !parts.includes(line))
    .map((line) => {
      const own = parts.filter(({ parent_order_item_id }) => parent_order_item_id === line.id);
      return own.length > 0 ? { ...line, parts: own, serials: serialsOf(line, own) } : line;
    });
}

/** A guest who ordered the same twice reads it once, in the place where it was ordered first. */
export function groupOrderLines(lines: readonly RecentOrderLine[]): SoldLine[] {
  const groups = new Map<string, SoldLine>();
  for (const line of withParts(lines)) {
    const key = [line, ...(line.parts ?? [])].map(appearance).join();
    const first = groups.get(key);
    groups.set(key, first ? together(first, line) : line);
  }
  return [...groups.values()];
}

/** The numbers of a package are those of its pieces. */
export const serialsOf = (line: RecentOrderLine, parts: readonly RecentOrderLine[]) =>
  parts.reduce((serials, part) => both(serials, part.serials), line.serials);

/** Undefined when neither has any. */
const both = <T>(one: T[] | undefined, other: T[] | undefined): T[] | undefined =>
  one || other ? [...(one ?? []), ...(other ?? [])] : undefined;

const together = (one: SoldLine, other: SoldLine): SoldLine => ({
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
