import { tierKey, tiersInBook } from '@meradin/domain/customers/tiers';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { searchCustomers } from '../../api/customers/customers';
import {
  cacheCustomerSearch,
  findCachedCustomers,
  getCachedCustomerSearch,
  getCachedCustomers,
  loadCachedCustomers,
  subscribeCustomers,
} from '../../api/customers/customersCache';
import { searchPause } from '../searchPause';

const SHOWN = 200;

/** "debt", "saldo", or the key of a tier. */
export type MemberFilter = 'all' | 'debt' | (string & {});

const fits = (filter: MemberFilter) => (customer: ListedCustomer) =>
  filter === 'all' ||
  (filter === 'debt'
    ? customer.open_debt_amount_minor > 0
    : filter === 'saldo'
      ? Boolean(customer.stored_value_balance_minor)
      : tierKey(customer.tier) === filter);

/** The members that a search leaves, first as the device knows them, then as the server does. */
export function useMembers(query: string, filter: MemberFilter) {
  const [members, setMembers] = useState<readonly ListedCustomer[]>([]);
  const [isOld, setOld] = useState(false);
  const [isRead, setRead] = useState(false);
  const asking = useRef<AbortController | null>(null);

  const typed = query.trim();
  const key = filter === 'all' ? typed : `${filter}:${typed}`;
  const known = useCallback(
    () => getCachedCustomerSearch(key) ?? findCachedCustomers(typed, SHOWN).filter(fits(filter)),
    [typed, key, filter],
  );

  const read = useCallback(async () => {
    asking.current?.abort();
    const request = new AbortController();
    asking.current = request;
    const wanted =
      filter === 'all' ? {} : ['debt', 'saldo'].includes(filter) ? { [filter]: true } : { tier: filter };
    try {
      const found = await searchCustomers(typed, SHOWN, wanted, request.signal);
      if (request.signal.aborted) return;
      setMembers(found);
      setOld(false);
      setRead(true);
      void cacheCustomerSearch(key, found);
    } catch {
      if (request.signal.aborted) return;
      setMembers(known());
      setOld(true);
      setRead(true);
    }
  }, [typed, key, filter, known]);

  useEffect(() => {
    let isOver = false;
    let soon: ReturnType<typeof setTimeout> | undefined;
    void loadCachedCustomers().then(() => {
      if (isOver) return;
      const here = known();
      setMembers(here);
      soon = setTimeout(read, searchPause(here.length));
    });
    const end = subscribeCustomers(() => void read());
    return () => {
      isOver = true;
      clearTimeout(soon);
      end();
      asking.current?.abort();
    };
  }, [read, known]);

  return { members, isOld, isRead, read };
}

/** The kinds of members that there are beside the ordinary ones. */
export function useTiers(): readonly string[] {
  const known = useSyncExternalStore(subscribeCustomers, getCachedCustomers, getCachedCustomers);
  return useMemo(
    () => tiersInBook((known ?? []).map(({ tier }) => tier)).filter((tier) => tier !== 'reguler'),
    [known],
  );
}
