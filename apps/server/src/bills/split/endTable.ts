import { endSeatOf } from '../../booking/followSeats.ts';
import type { BusinessCall } from '../../core/call.ts';
import { arrivedFor } from '../../payment/qrisCharges.ts';
import { hasSession, leaveAfterPayment } from '../../rental/onBill.ts';
import { changeOrder } from '../announce.ts';
import { isStanding } from '../lines.ts';
import { paidFor } from '../money.ts';
import { isOpen } from '../openOrder.ts';
import { type OrderRow, orderItems, orders } from '../rows.ts';
import { bringAll } from './absorb.ts';

/**
 * Two tills may each be paid for a part, which together are all that was left: neither could know. Whoever has paid last
 * has ended the table's bill, as if they had paid the rest of it.
 */
export function endTable(call: BusinessCall, guest: OrderRow): OrderRow {
  const { db } = call;
  const table = guest.split_from ? db.get(orders, guest.split_from) : undefined;
  if (!table || !isOpen(table) || isAwaited(call, table)) return guest;
  endSeatOf(call, table);
  bringAll(call, table, guest.id);
  const { guest_count, order_number, joined_numbers = [] } = table;
  const last = changeOrder(call, guest, {
    split_from: null,
    guest_count,
    joined_numbers: [order_number, ...joined_numbers],
  });
  leaveAfterPayment(call, last);
  return last;
}

/**
 * Of a bill whose guests have all paid apart, the last dish was cancelled: nothing is taken back, and nobody has to agree.
 * Answers what the last of them has paid, or nothing where there is more to it.
 */
export function lastOfPaidTable(call: BusinessCall, table: OrderRow): OrderRow | undefined {
  const paid = { split_from: table.id, status: 'closed' } as const;
  const [last] = call.db.list(orders, paid, { order: '-closed_at', limit: 1 });
  return last && isOpen(table) && !isAwaited(call, table) ? last : undefined;
}

/** Something is still to pay, to give back or to come. */
function isAwaited(call: BusinessCall, table: OrderRow): boolean {
  const { db } = call;
  const { tip_amount = 0, delivery_fee_minor = 0 } = table.declared ?? {};
  return (
    db.list(orderItems, { order_id: table.id }).some(isStanding) ||
    tip_amount + delivery_fee_minor > 0 ||
    paidFor(db, table) !== 0 ||
    arrivedFor(db, table) > 0 ||
    hasSession(call, table)
  );
}
