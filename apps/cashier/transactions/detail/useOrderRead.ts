import { useCallback, useEffect, useReducer, useState } from 'react';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';

export interface OrderRead<T> {
  /** Null until something has come. */
  data: T | null;
  error: unknown;
  retry: () => void;
}

/** Something that the server keeps about an order; read again behind what is shown when the order changes. */
export function useOrderRead<T>(
  { id, updated_at }: RecentOrder,
  read: (orderId: string) => Promise<T>,
): OrderRead<T> {
  const [answer, setAnswer] = useState<{ data: T | null; error: unknown }>({ data: null, error: null });
  const [tries, tryAgain] = useReducer((count: number) => count + 1, 0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the order and each try reads anew
  useEffect(() => {
    let isWanted = true;
    read(id).then(
      (data) => isWanted && setAnswer({ data, error: null }),
      (error) => isWanted && setAnswer((known) => ({ ...known, error })),
    );
    return () => {
      isWanted = false;
    };
  }, [id, updated_at, read, tries]);

  const retry = useCallback(() => tryAgain(), []);
  useRetryWhenBack(answer.error !== null, retry);
  return { ...answer, retry };
}
