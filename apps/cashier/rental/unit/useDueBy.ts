import type { RentalSession } from '../../api/rental/rentalBoard';
import { playedTotal } from '../bill/minimum';
import { useBillDue } from '../board/useBillDue';
import { rentalNow } from '../session/rentalStore';

/** What guests who owe an amount now will owe who play until then; null where that isn't more. */
export function useDueBy(
  session: RentalSession,
): (end: number | null, dueNow: number | undefined) => number | null {
  const { outlet_id, order_id } = session;
  const billDue = useBillDue(outlet_id);
  return (end, dueNow) => {
    const [now, then] = [rentalNow(outlet_id), end].map((at) => {
      const time = at === null ? null : playedTotal([session], at);
      return time === null || !order_id ? time : billDue.withTime(order_id, time);
    });
    const more = now == null || then == null ? 0 : then - now;
    return dueNow !== undefined && more > 0 ? dueNow + more : null;
  };
}
