import { isFixedCartLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import type { CartLine } from '../order/cartLine';
import type { Cart } from './cart';
import { paidOfBill } from './paidOfBill';

/** What a discount of the whole order is taken from: prices as guests see them, less what single lines have off. */
export const discountBaseOf = (order: Cart['order']): MoneyMinor =>
  order.reduce((sum, line) => {
    const gross = lineGross(line);
    return isFixedCartLine(line) ? sum : sum + Math.max(0, gross - lineDiscountGross(line, gross));
  }, 0);

/** A percentage of a line stays one, however many of it are ordered. */
export function followLineDiscount(line: CartLine): CartLine {
  const { lineDiscountRule } = line;
  if (!lineDiscountRule) return line;
  const lineDiscount = computePresetDiscount(lineDiscountRule, lineGross(line));
  return lineDiscount === line.lineDiscount ? line : { ...line, lineDiscount };
}

function followLineDiscounts(cart: Cart): Cart {
  if (!cart.order.some(({ lineDiscountRule }) => lineDiscountRule)) return cart;
  // What stands on the bill was sent with its amount.
  const order = cart.order.map((line, at) => (at < cart.baseline ? line : followLineDiscount(line)));
  return order.some((line, at) => line !== cart.order[at]) ? { ...cart, order } : cart;
}

/** A till may know only the sum, and not what it came from. */
const hasPaidPart = (cart: Cart): boolean =>
  paidOfBill(cart).length > 0 || (cart.paidToDate > 0 && !cart.paidAhead?.payments.length);

/** A percentage stays one while the order changes. Once a guest has paid a part, the amount they heard stands. */
export function followDiscount(before: Cart): Cart {
  const cart = followLineDiscounts(before);
  const { discount, order } = cart;
  if (!discount?.rule || hasPaidPart(cart)) return cart;
  const amount = computePresetDiscount(discount.rule, discountBaseOf(order));
  return amount === discount.amount ? cart : { ...cart, discount: { ...discount, amount } };
}
