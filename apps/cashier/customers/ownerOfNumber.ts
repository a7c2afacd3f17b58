import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { fetchCustomerById } from '../api/customers/customers';
import { isApiErrorLike } from '../api/http/errors';

/** The member who has the number already, where the server refused it for that. */
export async function ownerOfNumber(failure: unknown): Promise<ListedCustomer | null> {
  const id = isApiErrorLike(failure) && failure.body?.customer_id;
  return typeof id === 'string' ? fetchCustomerById(id).catch(() => null) : null;
}
