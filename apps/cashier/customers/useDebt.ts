import { useCallback, useEffect, useSyncExternalStore } from 'react';
import { fetchCustomerById, isLocalCustomerId } from '../api/customers/customers';
import {
  getCachedCustomerById,
  subscribeCustomers,
  upsertCachedCustomer,
} from '../api/customers/customersCache';
import { queuedDebt } from './queuedDebt';

/** What somebody whom a screen names still owes, with what waits in this till. */
export function useDebt(customerId: string | undefined): number {
  const read = useCallback(() => (customerId ? getCachedCustomerById(customerId) : null), [customerId]);
  const member = useSyncExternalStore(subscribeCustomers, read, read);
  const isKept = member !== null;
  // The till keeps those who were here last, and who owes something may stay away for long.
  useEffect(() => {
    if (!customerId || isKept || isLocalCustomerId(customerId)) return;
    fetchCustomerById(customerId).then(upsertCachedCustomer, () => {});
  }, [customerId, isKept]);
  return customerId ? (member?.open_debt_amount_minor ?? 0) + queuedDebt(customerId).amount : 0;
}
