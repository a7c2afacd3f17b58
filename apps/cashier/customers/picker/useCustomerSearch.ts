import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { searchCustomers } from '../../api/customers/customers';
import {
  findCachedCustomers,
  loadCachedCustomers,
  subscribeCustomers,
} from '../../api/customers/customersCache';
import { currentStatus } from '../../api/online/onlineStatus';
import { searchPause } from '../searchPause';

/** The last guests, before anything is typed. */
const RECENT = 5;
const SHOWN = 12;

export interface CustomerSearch {
  found: readonly ListedCustomer[];
  /** The server hasn't said yet whether there are more. */
  isAsking: boolean;
  /** Only those of the device could be looked through. */
  isFailed: boolean;
}

interface Answer {
  typed: string;
  customers: readonly ListedCustomer[];
  isFailed?: true;
}

/** What the device knows shows at once; whom only the server knows is added below. */
export function useCustomerSearch(query: string): CustomerSearch {
  const typed = query.trim();
  const epoch = useSyncExternalStore(subscribeCustomers, countChanges);
  const [answer, setAnswer] = useState<Answer | null>(null);

  useEffect(() => void loadCachedCustomers(), []);
  useEffect(() => {
    const missed = { typed, customers: [], isFailed: true } as const;
    if (currentStatus() === 'offline') return setAnswer(missed);
    const request = new AbortController();
    const keep = (next: Answer) => !request.signal.aborted && setAnswer(next);
    const pause = searchPause(findCachedCustomers(typed, 1).length);
    const asked = setTimeout(() => {
      searchCustomers(typed, SHOWN, {}, request.signal).then(
        (customers) => keep({ typed, customers }),
        () => keep(missed),
      );
    }, pause);
    return () => {
      clearTimeout(asked);
      request.abort();
    };
  }, [typed]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the device's list changes with the count
  const here = useMemo(() => findCachedCustomers(typed, typed ? SHOWN : RECENT), [typed, epoch]);
  const isAsking = answer?.typed !== typed;
  return useMemo(() => {
    const known = new Set(here.map(({ id }) => id));
    const others = isAsking ? [] : answer.customers.filter(({ id }) => !known.has(id));
    const found = [...here, ...others].slice(0, typed ? SHOWN : RECENT);
    return { found, isAsking, isFailed: !isAsking && answer.isFailed === true };
  }, [here, answer, isAsking, typed]);
}

let changes = 0;
subscribeCustomers(() => {
  changes++;
});
const countChanges = () => changes;
