import { ApiError } from '../http/apiError';
import { markNotSent } from '../http/errors';
import { liveCustomerId } from '../outbox/ids/customerIds';
import { isLocalCustomer } from '../outbox/ids/customerRefs';

/** The member waits in the queue: what names it has to wait behind. */
export class CustomerSyncPendingError extends Error {
  override name = 'CustomerSyncPendingError';
  constructor() {
    super('customer_sync_pending: the member is not on the server yet; sale queued behind it');
    markNotSent(this);
  }
}

/** The server has refused the member, so nothing can be booked on it. */
export class CustomerNotSyncedError extends ApiError {
  override name = 'CustomerNotSyncedError';
  constructor() {
    super('customer_not_synced: the member was never saved on the server', 400, {
      error: 'customer_not_synced',
    });
  }
}

/** The id by which the server knows a customer; throws one of the above when it has none. */
export function customerIdToSend(id: string): string {
  const live = liveCustomerId(id);
  if (live === null) throw new CustomerSyncPendingError();
  if (isLocalCustomer(live)) throw new CustomerNotSyncedError();
  return live;
}

/** A bill as the server gets it now, with that id. */
export function withCustomerToSend<Entry extends { body: { customer_id?: string | null } }>(
  entry: Entry,
): Entry {
  const { customer_id } = entry.body;
  return customer_id
    ? { ...entry, body: { ...entry.body, customer_id: customerIdToSend(customer_id) } }
    : entry;
}

/** The server has no such customer, yet or for good. The queue waits for one, and leaves out the other. */
export function isCustomerMissing(id: string | null | undefined): boolean {
  const live = id ? liveCustomerId(id) : id;
  return Boolean(id) && (!live || isLocalCustomer(live));
}
