import { addAmounts } from '@meradin/domain/money/amounts';
import { shareBillDiscount } from '@meradin/domain/money/shareBillDiscount';
import type { Db } from '../../core/store/store.ts';
import { grossOf, isStanding } from '../lines.ts';
import { type OrderItemRow, type OrderRow, orderItems } from '../rows.ts';

/** What the standing lines still bear of a discount that guests share. */
export const sharedDiscount = (lines: readonly OrderItemRow[]): number =>
  addAmounts(lines.filter(isStanding).map(({ split_discount_share = 0 }) => split_discount_share));

/** Gives each line its part of the bill's discount, as the sums of an undivided bill do. */
export function shareDiscount(db: Db, order: OrderRow, billDiscount: number): OrderItemRow[] {
  const lines = db.list(orderItems, { order_id: order.id }).filter(isStanding);
  const { shares } = shareBillDiscount({
    lines: lines.map((line) => ({
      id: line.id,
      units: 1,
      net: grossOf(line) - (line.engine_line_discount_gross ?? 0),
      fixed: line.parent_order_item_id !== null,
    })),
    billDiscount,
    promos: [],
  });
  return lines.map(({ id }) => db.update(orderItems, id, { split_discount_share: shares.get(id) }));
}

/** The discount belongs to the whole bill again: what is left of it. */
export function joinDiscount(db: Db, order: OrderRow): Partial<OrderRow> {
  const lines = db.list(orderItems, { order_id: order.id });
  for (const { id } of lines) db.update(orderItems, id, { split_discount_share: null });
  return {
    split_locked: false,
    declared: { ...order.declared, manual_discount_gross: sharedDiscount(lines) },
  };
}
