import { tierKey } from '@meradin/domain/customers/tiers';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useCallback, useEffect, useRef, useState } from 'react';
import { searchCustomers } from '../../api/customers/customers';
import {
  cacheCustomerSearch,
  findCachedCustomers,
  getCachedCustomerSearch,
  loadCachedCustomers,
  subscribeCustomers,
} from '../../api/customers/customersCache';

const PAUSE_MS = 220;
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
  const asking = useRef<AbortController | null>(null);

  const read = useCallback(async () => {
    const typed = query.trim();
    const key = filter === 'all' ? typed : `${filter}:${typed}`;
    asking.current?.abort();
    const request = new AbortController();
    asking.current = request;
    await loadCachedCustomers();
    if (request.signal.aborted) return;
    setMembers(getCachedCustomerSearch(key) ?? findCachedCustomers(typed, SHOWN).filter(fits(filter)));
    const wanted =
      filter === 'all' ? {} : ['debt', 'saldo'].includes(filter) ? { [filter]: true } : { tier: filter };
    try {
      const found = await searchCustomers(typed, SHOWN, wanted, request.signal);
      if (request.signal.aborted) return;
      setMembers(found);
      setOld(false);
      void cacheCustomerSearch(key, found);
    } catch {
      if (!request.signal.aborted) setOld(true);
    }
  }, [query, filter]);

  useEffect(() => {
    const soon = setTimeout(read, PAUSE_MS);
    const end = subscribeCustomers(() => void read());
    return () => {
      clearTimeout(soon);
      end();
      asking.current?.abort();
    };
  }, [read]);

  return { members, isOld, read };
}
