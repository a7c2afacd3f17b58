import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { allowOverLimit } from './discountApprovals.ts';
import { belowMenu } from './menuPrices.ts';

interface Sender {
  cashier_user_id?: string | null;
  queued?: boolean;
  booking_id?: string | undefined;
}

/**
 * What costs “from” a price may be sold for less where somebody has agreed to it. Answers what else the lines cost less
 * than the menu says, each by itself: that is a discount.
 */
export function allowLowPrices(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  sender: Sender,
): number[] {
  const itemOf = lookUp(call.db, items, lines, ({ item_id }) => item_id);
  return belowMenu(call.db, lines, sender).map((below, at) => {
    const line = lines[at]!;
    // One was paid before; whether it really was is looked at with the package.
    if (line.paket_use) return Math.round(below - below / Math.max(1, line.quantity));
    if (below === 0 || !itemOf(line.item_id)?.price_is_minimum) return below;
    allowOverLimit(call, order, sender, {
      event_type: 'price_below_menu',
      amount: below,
      base: line.unit_price_minor + below,
      slack: 0,
      approverId: line.min_price_approved_by,
      proof: line.min_price_approval,
      about: line.name,
    });
    if (line.min_price_approval) call.db.update(orderItems, line.id, { min_price_approval: null });
    return 0;
  });
}
