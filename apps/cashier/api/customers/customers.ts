import type {
  Customer,
  CustomerChange,
  CustomerList,
  CustomerQuery,
  CustomerRecord,
  ListedCustomer,
} from '@meradin/wire/customers/customers';
import { apiFetch, apiSend } from '../http/client';
import { dateNow } from '../http/serverClock';
import { isLocalCustomer } from '../outbox/ids/customerRefs';
import type { EntryOf } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { upsertCachedCustomer } from './customersCache';

/** Somebody waits at the counter with their name already said. */
const PATIENCE_MS = 5_000;

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}`;

export async function searchCustomers(
  query: string,
  limit: number,
  filter: Pick<CustomerQuery, 'debt' | 'saldo' | 'tier'> = {},
  signal?: AbortSignal,
): Promise<ListedCustomer[]> {
  const search = new URLSearchParams({ q: query, limit: String(limit) });
  for (const [name, value] of Object.entries(filter)) if (value) search.set(name, String(value));
  return (await apiFetch<CustomerList>(`/v1/customers?${search}`, { signal })).customers;
}

export const fetchCustomerById = (customerId: string): Promise<CustomerRecord> =>
  apiFetch<CustomerRecord>(pathOf(customerId));

/** Made on the device, while the server couldn't be asked. */
export const isLocalCustomerId = isLocalCustomer;

/**
 * Makes a member, if need be without the server: then with an id of the device, which the queue replaces later. Rejects
 * when the server refuses; "customer_phone_taken" names who has the number. `clientEventId` is one for each opening of a
 * form, so that a second press after a lost answer makes no second member.
 */
export async function createCustomer(
  { name, phone }: { name: string; phone?: string },
  clientEventId?: string,
): Promise<ListedCustomer> {
  const write = newWrite(clientEventId);
  const localCustomerId = `cust-local-${write.clientEventId}`;
  const body = { name, ...(phone && { phone }) };
  const entry: EntryOf<'createCustomer'> = { kind: 'createCustomer', ...write, localCustomerId, body };
  const sent = await raceOrEnqueue(entry, () => sendWrite<Customer>(entry), PATIENCE_MS);
  const made = sent.kind === 'answered' ? sent.answer : madeHere(localCustomerId, body);
  const customer = { ...made, open_debt_amount_minor: 0 };
  upsertCachedCustomer(customer);
  return customer;
}

function madeHere(id: string, { name, phone = null }: { name: string; phone?: string | null }): Customer {
  const now = dateNow().toISOString();
  const nothingYet = { email: null, tier: 'reguler', loyalty_points: 0, notes: '', archived_at: null };
  return { id, name, phone, ...nothingYet, created_at: now, updated_at: now };
}

/** Only with the server; rejects when it refuses. */
export async function patchCustomer(customerId: string, change: CustomerChange): Promise<ListedCustomer> {
  const saved = await apiSend<ListedCustomer>('PATCH', pathOf(customerId), change);
  upsertCachedCustomer(saved);
  return saved;
}

/** Somebody was entered twice: all that is theirs goes to the other one. `approval` is the token of a manager. */
export const mergeCustomer = (
  customerId: string,
  to_customer_id: string,
  client_event_id: string,
  approval?: string,
): Promise<void> =>
  apiSend('POST', `${pathOf(customerId)}/merge`, { client_event_id, to_customer_id }, { approval });
