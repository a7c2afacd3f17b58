import { useEffect, useState } from 'react';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { findRecentOrders, type RecentOrder } from '../../api/transactions/recentOrders';
import { isUnsentSale } from './unsentSales';

/**
 * The sale that somebody looks at, or gives money back for. It stays when the list goes on without it: its days change by
 * themselves at midnight, and as soon as another till closes the shift.
 */
export function useOpenSale(outletId: string, chosenId: string | null, listed: readonly RecentOrder[]) {
  // A sale that has been sent meanwhile has another id now.
  const openId = chosenId && resolveOrderId(chosenId);
  const found = listed.find(({ id }) => id === openId || id === chosenId);
  const [last, setLast] = useState<RecentOrder>();
  useEffect(() => {
    if (found && !isUnsentSale(found)) setLast(found);
  }, [found]);
  const kept = last?.id === openId ? last : undefined;
  return {
    order: found ?? kept,
    /** The list reads its own sales. */
    readAgain: () => {
      if (found || !kept) return;
      void findRecentOrders(kept.outlet_id ?? outletId, kept.order_number).then(
        (orders) => setLast(orders.find(({ id }) => id === kept.id) ?? kept),
        // What is shown stays.
        () => undefined,
      );
    },
  };
}
