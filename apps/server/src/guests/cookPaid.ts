import type { Telling } from '../bills/announce.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { callHeld } from '../kitchen/callHeld.ts';
import { guestRounds } from './roundRows.ts';

/**
 * Where guests pay first, the kitchen gets what they ordered by themselves once it is paid. Friends who pay one after the
 * other have ordered together: each payment sends what it is for.
 */
export const cookPaid = (call: Telling, order: OrderRow, paid: readonly OrderItemRow[]): void =>
  callHeld(
    call,
    order,
    paid.filter(({ batch_id }) => call.db.find(guestRounds, batch_id)),
  );
