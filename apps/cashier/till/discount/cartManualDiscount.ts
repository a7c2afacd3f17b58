import { isFixedCartLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import type { Cart } from '../../cart/cart';

/** All that people took off an order, and what they took it from: prices as guests see them. */
export function cartManualDiscount({ order, discount }: Pick<Cart, 'order' | 'discount'>): {
  amount: number;
  base: number;
} {
  let base = 0;
  let ofLines = 0;
  for (const line of order) {
    if (isFixedCartLine(line)) continue;
    base += lineGross(line);
    ofLines += lineDiscountGross(line);
  }
  return { amount: ofLines + Math.min(discount?.amount ?? 0, base - ofLines), base };
}
