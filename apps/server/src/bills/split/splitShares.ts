import { discountShares, type GivenDiscount } from '@meradin/domain/bill/discountShares';
import type { Db } from '../../core/store/store.ts';
import { sharedDiscount, standingLines } from '../lines.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../rows.ts';
import { priceBill } from '../workedOut.ts';

/** Gives each line its part of the bill's discount, as the sums of an undivided bill do. */
export function shareDiscount(db: Db, order: OrderRow, discount = discountOf(order)): OrderItemRow[] {
  const lines = standingLines(db, order.id);
  const shares = discountShares(priceBill(db, order, lines).facts, discount);
  return lines.map(({ id }, at) => db.update(orderItems, id, { split_discount_share: shares[at] }));
}

const discountOf = ({ declared = {} }: OrderRow): GivenDiscount => ({
  amount: declared.manual_discount_gross ?? 0,
  rule: declared.manual_discount_rule,
});

/**
 * While `take` takes a guest's lines off the bill, each line bears its share of the discount. What nobody has taken
 * stays, and a percentage stays one until somebody has paid with it. Where the guest has paid already, `take` answers what
 * was off for them: the bill may have joined others since, who share what is left.
 */
export function whileShared(db: Db, order: OrderRow, take: () => number | undefined): Partial<OrderRow> {
  const { amount, rule } = discountOf(order);
  // Tills of the version before have shared it when they showed the lines.
  if (order.split_locked || (amount === 0 && !rule)) {
    take();
    return {};
  }
  const whole = sharedDiscount(shareDiscount(db, order));
  const paidOff = take();
  const left = joinDiscount(db, order).declared!;
  const taken = Math.min(paidOff ?? whole - left.manual_discount_gross!, whole);
  return taken > 0
    ? { declared: { ...left, manual_discount_gross: (rule ? whole : amount) - taken } }
    : { declared: order.declared };
}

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
