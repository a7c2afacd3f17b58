import { STALE_PAPER_MS } from '@meradin/domain/kitchen/lateness';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { callHeld } from '../kitchen/callHeld.ts';
import { guestRounds } from './roundRows.ts';

/**
 * Where guests pay first, the kitchen gets what they ordered by themselves once it is paid. Friends who pay one after the
 * other have ordered together: each payment sends what it is for.
 */
export function cookPaid(
  call: BusinessCall,
  order: OrderRow,
  paid: readonly OrderItemRow[],
  { kitchen_printed }: Pick<CloseOrder, 'kitchen_printed'>,
): void {
  callHeld(
    call,
    order,
    paid.filter(({ batch_id }) => call.db.find(guestRounds, batch_id)),
    kitchen_printed ? { isOld: Date.parse(call.now) - Date.parse(call.saidAt) > STALE_PAPER_MS } : undefined,
  );
}
