import { changeOrder } from '../bills/announce.ts';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { changeState, titipanStates } from './rows.ts';

/**
 * A member has another number: what waits for them is told there, too. Where somebody gave another person's number, it
 * stays that one.
 */
export function followNumber(
  call: BusinessCall,
  { id, phone: before }: { id: string; phone: string | null },
  phone: string | null,
): void {
  const { db, now } = call;
  if (phone === before) return;
  for (const order of db.list(orders, { customer_id: id, status: OPEN })) {
    const state = order.titipan && db.find(titipanStates, order.id);
    if (!state || state.customer_phone !== before) continue;
    changeState(db, state, now, { customer_phone: phone });
    changeOrder(call, order);
  }
}
