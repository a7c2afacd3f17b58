import { discountShares, type GivenDiscount } from '@meradin/domain/bill/discountShares';
import type { Db } from '../../core/store/store.ts';
import { isStanding, sharedDiscount } from '../lines.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../rows.ts';
import { priceBill } from '../workedOut.ts';

/** Gives each line its part of the bill's discount, as the sums of an undivided bill do. */
export function shareDiscount(db: Db, order: OrderRow, discount = discountOf(order)): OrderItemRow[] {
  const lines = db.list(orderItems, { order_id: order.id }).filter(isStanding);
  const shares = discountShares(priceBill(db, order, lines).facts, discount);
  return lines.map(({ id }, at) => db.update(orderItems, id, { split_discount_share: shares[at] }));
}

const discountOf = ({ declared = {} }: OrderRow): GivenDiscount => ({
  amount: declared.manual_discount_gross ?? 0,
  rule: declared.manual_discount_rule,
});

export const isReduced = (order: OrderRow): boolean => {
  const { amount, rule } = discountOf(order);
  return amount > 0 || rule !== undefined;
};

/** The discount belongs to the whole bill again: what is left of it. */
export function joinDiscount(db: Db, order: OrderRow): Partial<OrderRow> {
  const lines = db.list(orderItems, { order_id: order.id });
  for (const { id } of lines) db.update(orderItems, id, { split_discount_share: null });
  return {
    split_locked: false,
    declared: {
      ...order.declared,
      manual_discount_gross: sharedDiscount(lines),
      // Others have taken their parts of it along.
      manual_discount_rule: undefined,
    },
  };
}
