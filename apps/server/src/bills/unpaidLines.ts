import { addAmounts } from '@meradin/domain/money/amounts';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { Db } from '../core/store/store.ts';
import { grossOf, isStanding } from './lines.ts';
import { type OrderItemRow, type OrderRow, orderItems } from './rows.ts';

/** Of dishes that nobody has paid within their hour, and nobody has cancelled. */
export const NOT_PAID = { cancelled_from: 'held', cancel_reason: 'Tidak dibayar' } as const;

const isEndedByClock = (line: OrderItemRow): boolean =>
  line.cancelled_by_user_id === null &&
  line.cancelled_from === NOT_PAID.cancelled_from &&
  line.cancel_reason === NOT_PAID.cancel_reason;

/**
 * Before money is booked that a till took without a connection: dishes that it was paid for stand on their bill again,
 * though their hour was over when the server heard of it.
 */
export function takeUpUnpaid(
  db: Db,
  { id }: OrderRow,
  { lines_gross_minor: told, split, rental_stops }: Partial<CloseOrder> = {},
): void {
  const lines = db.list(orderItems, { order_id: id });
  const ended = lines.filter(isEndedByClock);
  if (ended.length === 0) return;
  const standing = addAmounts(lines.filter(isStanding).map(grossOf));
  const isMeant = () => {
    if (split) return ended.some((line) => split.lines.some((one) => one.order_item_id === line.id));
    // Time that ends with the payment isn't on the bill yet.
    return told === undefined || rental_stops ? standing === 0 : told > standing;
  };
  if (!isMeant()) return;
  const again = { kitchen_state: 'held', cancelled_at: null } as const;
  const gone = { cancel_reason: undefined, cancelled_from: undefined };
  for (const line of ended) db.update(orderItems, line.id, { ...again, ...gone });
}
