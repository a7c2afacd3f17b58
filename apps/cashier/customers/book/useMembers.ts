import { tierKey, tiersInBook } from '@meradin/domain/customers/tiers';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { searchCustomers } from '../../api/customers/customers';
import {
  cacheCustomerSearch,
  findCachedCustomers,
  getCachedCustomerById,
  getCachedCustomerSearch,
  getCachedCustomers,
  loadCachedCustomers,
  subscribeCustomers,
} from '../../api/customers/customersCache';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { allOf } from '../../platform/allOf';
import { searchPause } from '../searchPause';

/** One page of the list; whoever reads to its end gets the next one. */
const PAGE = 200;
/** The server names no more at once. */
const MOST = 1000;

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
  const [shown, setShown] = useState(PAGE);
  const asking = useRef<AbortController | null>(null);

  const typed = query.trim();
  const key = filter === 'all' ? typed : `${filter}:${typed}`;
  const known = useCallback(() => {
    const here = findCachedCustomers(typed, shown).filter(fits(filter));
    // The answer from before may name members whom the device doesn't keep, but knows nothing of what came later.
    const others = (getCachedCustomerSearch(key) ?? []).filter(({ id }) => !getCachedCustomerById(id));
    return [...here, ...others].slice(0, shown);
  }, [typed, key, filter, shown]);

  const read = useCallback(async () => {
    asking.current?.abort();
    const request = new AbortController();
    asking.current = request;
    const wanted =
      filter === 'all' ? {} : ['debt', 'saldo'].includes(filter) ? { [filter]: true } : { tier: filter };
    try {
      const found = await searchCustomers(typed, shown, wanted, request.signal);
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
  }, [typed, key, filter, known, shown]);

  useEffect(() => {
    let isOver = false;
    let soon: ReturnType<typeof setTimeout> | undefined;
    void loadCachedCustomers().then(() => {
      if (isOver) return;
      const here = known();
      setMembers(here);
      soon = setTimeout(read, searchPause(here.length));
    });
    const ends = [
      subscribeCustomers(() => void read()),
      subscribeOnlineStatus((status) => status === 'online' && void read()),
    ];
    return () => {
      isOver = true;
      clearTimeout(soon);
      allOf(ends)();
      asking.current?.abort();
    };
  }, [read, known]);

  const isCut = members.length >= shown;
  const more = () => isCut && setShown((count) => Math.min(MOST, count + PAGE));
  return { members, isOld, isRead, read, more, isCut: isCut && shown === MOST };
}

/** The kinds of members that there are beside the ordinary ones. */
export function useTiers(): readonly string[] {
  const known = useSyncExternalStore(subscribeCustomers, getCachedCustomers);
  return useMemo(
    () => tiersInBook((known ?? []).map(({ tier }) => tier)).filter((tier) => tier !== 'reguler'),
    [known],
  );
}
