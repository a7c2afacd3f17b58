import { useEffect, useRef } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useParkedOrders } from '../../submit/parkedOrders';
import { followParked } from '../../submit/takeUpParked';

/** Another till has let guests join others: what was put aside for them here goes along. */
export function useJoinedParked(): void {
  const outletId = useTillPairing()?.outletId ?? '';
  const bills = useActiveTabs(outletId);
  const parked = useParkedOrders(outletId);
  const ended = useRef(new Set<string>());
  useEffect(() => {
    if (!bills) return;
    const open = new Set(bills.map(({ id }) => id));
    for (const { bill } of parked) {
      const id = bill?.orderId && resolveOrderId(bill.orderId);
      if (!id || open.has(id) || ended.current.has(id)) continue;
      ended.current.add(id);
      // Without an answer, the next list asks again.
      void followParked(outletId, id).then((end) => end ?? ended.current.delete(id));
    }
  }, [outletId, bills, parked]);
}
