import { useCallback, useEffect, useState } from 'react';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { listOrderRefunds, type OrderRefund } from '../api/orderReversals';

/** What earlier refunds took of an order. Null until it is known: without it every sum would be a guess. */
export function useOrderRefunds({ id, refund_count }: RecentOrder) {
  const [refunds, setRefunds] = useState<OrderRefund[] | null>(refund_count === 0 ? [] : null);
  const [failure, setFailure] = useState<unknown>(null);

  const read = useCallback(async () => {
    setFailure(null);
    try {
      setRefunds(await listOrderRefunds(id));
    } catch (error) {
      setFailure(error);
    }
  }, [id]);
  useEffect(() => void read(), [read]);

  return { refunds, failure: refunds ? null : failure, read };
}
