import { type OrderRow, orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import type { ReservationRow } from './rows.ts';

/** Money of guests who haven't come yet. */
export const waitingDeposit = (
  { db }: { db: Db },
  { dp_order_id }: Pick<ReservationRow, 'dp_order_id'>,
): OrderRow | null => {
  const order = dp_order_id ? db.get(orders, dp_order_id) : null;
  return order?.kind === 'rental_dp' && order.status === 'closed' ? order : null;
};
