import type { Tender } from '@meradin/wire/bills/bills';
import { submitTabPayment } from '../../api/bills/tabsPayment';
import { getStaffSession } from '../../session/staffSession';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import { partialPayBill } from '../../submit/partialPayBill';
import type { DueBill } from './dueBill';

/** Takes money ahead for a bill that stays open. */
export async function kasirPayPart(
  { cart, totals }: DueBill,
  tender: Tender,
  clientEventId: string,
): Promise<'posted' | 'queued' | 'blocked'> {
  assertShiftOpenForMoney();
  if (!cart.orderId) throw new Error('pay: only an open bill can be paid in part');
  return submitTabPayment({
    orderId: cart.orderId,
    tender,
    clientEventId,
    actorUserId: getStaffSession()?.staffId,
    bill: partialPayBill(totals, cart),
  });
}
