import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { useCallback, useEffect } from 'react';
import { isLocalCustomerId } from '../../api/customers/customers';
import { fetchCustomerKuota } from '../../api/rental/prepaidTime';
import { createStore, useStore } from '../../platform/createStore';

/** By member: a screen that is drawn anew goes on with what it knew. */
const known = createStore<ReadonlyMap<string, PrepaidLot[]>>(new Map());

/** The hours that a member has bought ahead; undefined until the server has said it. */
export function usePrepaidLots(customerId: string | undefined) {
  const lots = useStore(known).get(customerId ?? '');
  const read = useCallback(async () => {
    if (!customerId || isLocalCustomerId(customerId)) return;
    const found = await fetchCustomerKuota(customerId).catch(() => null);
    if (found) known.set((before) => new Map(before).set(customerId, found));
  }, [customerId]);
  useEffect(() => void read(), [read]);
  return { lots, read };
}
