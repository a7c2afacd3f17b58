import { clockNow } from '../../api/http/serverClock';
import { outletDayAt } from '../../api/outlet/outlets';
import type { QueuedCustomer } from '../../cart/serviceCart';

/** Where the doors never close, whoever was called before midnight still sits there when the day begins. */
const SITS_MS = 3 * 3_600_000;

/** Whoever was called on an earlier day and hasn't paid: nobody sits in a chair overnight. */
export function calledEarlier(outletId: string, queue: QueuedCustomer | null): boolean {
  const called = Date.parse(queue?.calledAt ?? '');
  const now = clockNow();
  return now - called > SITS_MS && outletDayAt(outletId, called) < outletDayAt(outletId, now);
}
