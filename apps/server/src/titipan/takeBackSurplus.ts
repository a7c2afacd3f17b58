import type { OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { owedFor } from './goodsAccount.ts';
import { changeState, titipanStates } from './rows.ts';

/** What came back is no longer owed. */
export function recountOwed({ db, now }: BusinessCall, order: OrderRow): void {
  const state = order.titipan ? db.find(titipanStates, order.id) : undefined;
  if (state?.left_short) changeState(db, state, now, { left_short: owedFor(db, order) > 0 || null });
}

/** With the sale, all of its money goes back: the shop owes its customer nothing more, nor they the shop. */
export function takeBackSurplus({ db, now }: BusinessCall, order: OrderRow): void {
  const state = order.titipan && db.find(titipanStates, order.id);
  if (!state || !(state.owes_back || state.left_short)) return;
  changeState(db, state, now, {
    ...(state.owes_back && { owes_back: null, overpaid_returned_at: now }),
    left_short: null,
  });
}
