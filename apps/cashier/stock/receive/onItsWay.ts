/*
 * Adds up what is still owed across purchase orders, line by line, into one entry per size with
 * the earliest date known. Lines that are owed nothing, or that got more than was ordered, are
 * left out.
 */
import { qtyMicros } from '@meradin/domain/stock/purchaseOrders';
import type { PurchaseOrder, PurchaseOrderLine } from '@meradin/wire/stock/purchasing';

export interface OnItsWay {
  quantity: number;
  /** When the first of them should come. */
  expected_at: string | undefined;
}

/**
 * Subtracted in millionths, so 0.3 less 0.1 gives 0.2 and not 0.19999999999999998. Below zero when
 * more came than was ordered.
 */
export const owedOf = (line: PurchaseOrderLine): number =>
  Number(qtyMicros(line.quantity_ordered) - qtyMicros(line.quantity_received)) / 1_000_000;

/** A part of it has come. */
export const hasBegun = ({ lines }: PurchaseOrder): boolean =>
  lines.some(({ quantity_received }) => Number(quantity_received) > 0);

/** What suppliers still owe, by size. */
export function onItsWay(orders: readonly PurchaseOrder[]): ReadonlyMap<string, OnItsWay> {
  const coming = new Map<string, OnItsWay>();
  for (const { lines, expected_at } of orders) {
    for (const line of lines) {
      const owed = owedOf(line);
      if (owed > 0)
        coming.set(
          line.item_variant_id,
          together([{ quantity: owed, expected_at }, coming.get(line.item_variant_id)]),
        );
    }
  }
  return coming;
}

export function together(parts: readonly (OnItsWay | undefined)[]): OnItsWay {
  const known = parts.flatMap((part) => part ?? []);
  // Parts without a date still count towards the quantity; the dates are sorted as text and the
  // first one is taken.
  const [expected_at] = known.flatMap((part) => part.expected_at ?? []).sort();
  return { quantity: known.reduce((sum, { quantity }) => sum + quantity, 0), expected_at };
}
