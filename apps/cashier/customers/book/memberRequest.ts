import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { fetchCustomerById } from '../../api/customers/customers';
import { getCachedCustomerById } from '../../api/customers/customersCache';
import { createStore } from '../../platform/createStore';

/** Whom the list of members opens next: another screen has led there. */
export const requestedMember = createStore<ListedCustomer | null>(null);

export async function requestMember(customerId: string): Promise<void> {
  const known = getCachedCustomerById(customerId);
  requestedMember.set(known ?? (await fetchCustomerById(customerId).catch(() => null)));
}
