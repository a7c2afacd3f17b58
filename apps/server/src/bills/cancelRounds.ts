import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { billMinimum } from '../rental/minimum.ts';
import { changeOrder, LINES_CHANGED } from './announce.ts';
import { isStanding } from './lines.ts';
import { isOpen } from './openOrder.ts';
import { cancelLine, takeBack } from './orderItems.ts';
import { type OrderItemRow, type OrderRow, orderItems } from './rows.ts';

/**
 * Somebody gave a bill up that has joined another meanwhile: only what stood on it goes off the bill of all. Answers
 * what the kitchen needn't make any more.
 */
export function cancelRounds(
  call: BusinessCall,
  order: OrderRow,
  rounds: readonly string[],
  by: { reason: string; userId: string; approverId: string | null },
): OrderItemRow[] {
  if (!isOpen(order)) refuse(409, 'bill_went_on');
  const gone = call.db
    .list(orderItems, { order_id: order.id })
    .filter((line) => rounds.includes(line.batch_id) && isStanding(line));
  const dishes = takeBack(
    call,
    order,
    gone.filter(({ parent_order_item_id }) => !parent_order_item_id),
  );
  for (const line of gone.filter(({ parent_order_item_id }) => !parent_order_item_id)) {
    cancelLine(call, line, {
      cancelled_from: line.kitchen_state,
      cancelled_by_user_id: by.userId,
      cancel_approved_by_user_id: by.approverId,
      cancel_reason: by.reason,
    });
  }
  changeOrder(call, order, LINES_CHANGED);
  billMinimum(call, order.id);
  return dishes;
}
