import { fetchCustomerById, isLocalCustomerId } from '../api/customers/customers';
import { getCachedCustomerById } from '../api/customers/customersCache';
import { useFetched } from '../kit/load/useFetched';

/** Whose order a receipt is of. */
export interface ReceiptCustomer {
  id: string;
  name: string;
}

/** Their number, which the server is asked for where this device has long forgotten them. */
export function useCustomerPhone(customer: ReceiptCustomer | undefined): string | null {
  const id = customer?.id;
  const known = id ? getCachedCustomerById(id) : null;
  const asked = useFetched(
    () => id && !known && !isLocalCustomerId(id) && fetchCustomerById(id),
    [id, known],
  );
  return known?.phone ?? asked?.phone ?? null;
}
