import type { Promotion } from '@meradin/wire/promo/promotions';
import {
  type AppliedPromotion,
  type Cart,
  type CartCustomer,
  type CartTable,
  emptyCart,
  type ManualDiscount,
  type noBill,
} from '../cart/cart';
import type { CartLine } from '../order/cartLine';

type Kept = Omit<Cart, 'baseline' | 'epoch' | 'sending' | keyof typeof noBill>;

/**
 * An order as it was stored, perhaps by another version: with every field that this one needs, and without what lacks
 * one that nobody can make up. `lost` counts those lines.
 */
export function readStoredOrder<Stored extends object>(
  stored: Stored,
): { whole: Stored & Kept; lost: number } {
  const { baseline, epoch, sending, orderId, orderNumber, paidToDate, paidAhead, qrisArrived, ...empty } =
    emptyCart;
  const order = { ...empty, ...stored } as Stored & Kept;
  const found = Array.isArray(order.order) ? order.order : [];
  const lines = found.filter(isLine);
  const whole = {
    ...order,
    order: lines,
    table: has<CartTable>(order.table, 'id', 'code') ? order.table : null,
    customer: has<CartCustomer>(order.customer, 'id', 'name') ? order.customer : null,
    delivery: { ...empty.delivery, ...order.delivery },
    platformOrder: { ...empty.platformOrder, ...order.platformOrder },
    discount: has<ManualDiscount>(order.discount, 'amount', 'reason') ? order.discount : null,
    promotions: Array.isArray(order.promotions) ? order.promotions.filter(isGiven) : [],
  };
  return { whole, lost: found.length - lines.length };
}

const isLine = (line: CartLine): boolean =>
  has<CartLine>(line, 'id', 'name') && [line.qty, line.price].every(Number.isFinite);

const isGiven = ({ id, definition }: AppliedPromotion): boolean =>
  Boolean(id) &&
  has<Promotion>(
    definition,
    ...(['id', 'kind', 'value', 'conditions', 'order_types', 'priority', 'name_localized'] as const),
  );

const has = <T>(value: unknown, ...fields: (keyof T)[]): value is T =>
  fields.every((field) => ((value as T | null)?.[field] ?? null) !== null);
