import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { BILL_DISCOUNTS_KEY } from '../api/storage/keys';
import type { AppliedPromotion, Cart, DiscountApproval, ManualDiscount } from '../cart/cart';

/** Bills are paid within the day; those of a busy one fit. */
const MOST_KEPT = 200;

type Kept = [
  orderId: string,
  discount: ManualDiscount | null,
  promotions?: readonly AppliedPromotion[],
  approval?: DiscountApproval,
][];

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
export function keepBillDiscount({
  orderId,
  discount,
  promotions,
  approval,
}: Pick<Cart, 'orderId' | 'discount' | 'promotions' | 'approval'>): void {
  if (!orderId) return;
  const bill = resolveOrderId(orderId);
  const before = read();
  const others = before.filter(([id]) => resolveOrderId(id) !== bill);
  const isPlain = !discount && promotions.length === 0 && !approval;
  if (isPlain && others.length === before.length) return;
  const kept: Kept = isPlain ? others : [...others, [bill, discount, promotions, approval]];
  setStringSync(BILL_DISCOUNTS_KEY, JSON.stringify(kept.slice(-MOST_KEPT)));
}

export function keptBillDiscount(orderId: string): Pick<Cart, 'discount' | 'promotions' | 'approval'> {
  const bill = resolveOrderId(orderId);
  const [, discount = null, promotions = [], approval] =
    read().find(([id]) => resolveOrderId(id) === bill) ?? [];
  // JSON has no way to say that there is none.
  return { discount, promotions, approval: approval ?? undefined };
}
