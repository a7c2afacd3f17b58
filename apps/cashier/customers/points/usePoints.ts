/*
 * Gives components the loyalty programme and a member's points. The programme follows its cache by
 * subscription; points come from the customer cache first and are replaced once the server has
 * answered.
 */
import type { LoyaltyProgram } from '@meradin/wire/customers/points';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { fetchCustomerById, isLocalCustomerId } from '../../api/customers/customers';
import { getCachedCustomerById, upsertCachedCustomer } from '../../api/customers/customersCache';
import { getCachedLoyaltyProgram, subscribeLoyaltyProgram } from '../../api/customers/loyalty';

/** Null where members get none. */
export const useLoyaltyProgram = (): LoyaltyProgram | null =>
  useSyncExternalStore(subscribeLoyaltyProgram, getCachedLoyaltyProgram);

/** What a member has, as this device knows it, and a moment later as the server does. */
export function useMemberPoints(customerId: string | undefined): number {
  // The id stays with the points, so an answer for the previous customer is never shown for the
  // next.
  const [fresh, setFresh] = useState<{ customerId: string; points: number } | null>(null);
  useEffect(() => {
    // A member made on this device has a local id, so the server isn't asked about them.
    if (!customerId || isLocalCustomerId(customerId)) return;
    let isWanted = true;
    fetchCustomerById(customerId).then(
      (customer) => {
        // Worth keeping even if the component has moved on; only the state is guarded.
        upsertCachedCustomer(customer);
        if (isWanted) setFresh({ customerId, points: customer.loyalty_points });
      },
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [customerId]);
  if (!customerId) return 0;
  return fresh?.customerId === customerId
    ? fresh.points
    : (getCachedCustomerById(customerId)?.loyalty_points ?? 0);
}
