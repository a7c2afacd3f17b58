import { useEffect, useState } from 'react';
import { fetchCustomerById, isLocalCustomerId } from '../api/customers/customers';
import { getCachedCustomerById } from '../api/customers/customersCache';

/** Whose order a receipt is of. */
export interface ReceiptCustomer {
  id: string;
  name: string;
}

/** Their number, which the server is asked for where this device has long forgotten them. */
export function useCustomerPhone(customer: ReceiptCustomer | undefined): string | null {
  const id = customer?.id;
  const known = id ? getCachedCustomerById(id) : null;
  const [asked, setAsked] = useState<string | null>(null);
  useEffect(() => {
    if (!id || known || isLocalCustomerId(id)) return;
    let isGone = false;
    fetchCustomerById(id).then(
      ({ phone }) => !isGone && setAsked(phone ?? null),
      () => {},
    );
    return () => {
      isGone = true;
    };
  }, [id, known]);
  return known?.phone ?? asked;
}
