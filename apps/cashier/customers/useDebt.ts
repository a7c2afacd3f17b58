import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { fetchCustomerById, isLocalCustomerId } from '../api/customers/customers';
import { getCachedCustomerById, subscribeCustomers } from '../api/customers/customersCache';
import { queuedDebt } from './queuedDebt';

function useKept(customerId: string | undefined): ListedCustomer | null {
  const read = useCallback(() => (customerId ? getCachedCustomerById(customerId) : null), [customerId]);
  return useSyncExternalStore(subscribeCustomers, read);
}

const owedBy = (customerId: string, member: ListedCustomer | null): number =>
  (member?.open_debt_amount_minor ?? 0) + queuedDebt(customerId).amount;

/** What one of many in a list still owes, as far as this till knows: it can't ask for each of them. */
export const useListedDebt = (customerId: string): number => owedBy(customerId, useKept(customerId));

/** What the person whom a screen is about still owes, with what waits in this till. */
export function useDebt(customerId: string | undefined): number {
  const kept = useKept(customerId);
  const isKept = kept !== null;
  // The till keeps those who were here last, and who owes something may stay away for long.
  const [asked, setAsked] = useState<ListedCustomer | null>(null);
  useEffect(() => {
    if (!customerId || isKept || isLocalCustomerId(customerId)) return;
    fetchCustomerById(customerId).then(setAsked, () => {});
  }, [customerId, isKept]);
  return customerId ? owedBy(customerId, kept ?? (asked?.id === customerId ? asked : null)) : 0;
}
