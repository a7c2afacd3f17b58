import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { BILL_DISCOUNTS_KEY } from '../api/storage/keys';
import type { Cart, ManualDiscount } from '../cart/cart';

/** Bills are paid within the day; those of a busy one fit. */
const MOST_KEPT = 200;

type Kept = [orderId: string, discount: ManualDiscount][];

function read(): Kept {
  try {
    const kept: unknown = JSON.parse(getStringSync(BILL_DISCOUNTS_KEY) ?? '[]');
    return Array.isArray(kept) ? kept : [];
  } catch {
    return [];
  }
}

/**
 * The server learns of a discount only with the money. Until then this device remembers what the guests were promised,
 * while the cashier serves others.
 */
export function keepBillDiscount({ orderId, discount }: Pick<Cart, 'orderId' | 'discount'>): void {
  if (!orderId) return;
  const bill = resolveOrderId(orderId);
  const before = read();
  const others = before.filter(([id]) => resolveOrderId(id) !== bill);
  if (!discount && others.length === before.length) return;
  const kept: Kept = discount ? [...others, [bill, discount]] : others;
  setStringSync(BILL_DISCOUNTS_KEY, JSON.stringify(kept.slice(-MOST_KEPT)));
}

export function keptBillDiscount(orderId: string): ManualDiscount | null {
  const bill = resolveOrderId(orderId);
  return read().find(([id]) => resolveOrderId(id) === bill)?.[1] ?? null;
}
