import { clockNow } from '../../api/http/serverClock';
import { outletDayAt } from '../../api/outlet/outlets';
import type { QueuedCustomer } from '../../cart/serviceCart';

/** Whoever was called on an earlier day and hasn't paid: nobody sits in a chair overnight. */
export function calledEarlier(outletId: string, queue: QueuedCustomer | null): boolean {
  const { calledAt } = queue ?? {};
  return !!calledAt && outletDayAt(outletId, Date.parse(calledAt)) < outletDayAt(outletId, clockNow());
}
