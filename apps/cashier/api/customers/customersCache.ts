import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import { customerMatchesQuery } from '@meradin/domain/customers/matchCustomer';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { createFileCache } from '../cache/fileCache';
import { createKeyedCache } from '../cache/keyedCache';

/** The members who were here last, so that a till finds them without a connection. */
const cache = createFileCache<ListedCustomer[]>({ name: 'customers', field: 'customers' });
/** What the list of members was asked lately. */
const searches = createKeyedCache<ListedCustomer[]>({
  name: 'customers-search-cache',
  maxAgeMs: 30 * 60_000,
  maxEntries: 50,
});

export const CACHED_CUSTOMERS = 1_000;

export const loadCachedCustomers = cache.load;
export const saveCachedCustomers = cache.save;
export const clearCustomersCache = cache.clear;
export const subscribeCustomers = cache.subscribe;
export const refreshCustomersWith = cache.refresh;

export const getCachedCustomers = cache.peek;

export const getCachedCustomerById = (customerId: string): ListedCustomer | null =>
  cache.peek()?.find(({ id }) => id === customerId) ?? null;

/** Whose number somebody has typed, as far as this device knows. Others may have given it for themselves. */
export function findNumberOwner(typed: string): ListedCustomer | null {
  const number = normalizeIDPhone(typed);
  return (number && cache.peek()?.find(({ phone }) => phone && normalizeIDPhone(phone) === number)) || null;
}

/** From the device alone, the latest guests first. */
export function findCachedCustomers(query: string, limit = 12): ListedCustomer[] {
  const found: ListedCustomer[] = [];
  for (const customer of cache.peek() ?? []) {
    if (found.length === limit) break;
    if (customerMatchesQuery(customer, query)) found.push(customer);
  }
  return found;
}

/** A new one comes first, a known one keeps its place. */
export function upsertCachedCustomer(customer: ListedCustomer): void {
  void cache.edit((known = []) => (known.includes(customer) ? undefined : withCustomer(known, customer)));
}

const withCustomer = (known: readonly ListedCustomer[], customer: ListedCustomer) =>
  known.some(({ id }) => id === customer.id)
    ? known.map((each) => (each.id === customer.id ? customer : each))
    : [customer, ...known];

const keyOf = (query: string) => query.trim().toLowerCase() || '__all__';
export const cacheCustomerSearch = (query: string, customers: ListedCustomer[]) =>
  searches.set(keyOf(query), customers);
export const getCachedCustomerSearch = (query: string) => searches.get(keyOf(query))?.data;
export const loadCustomerSearches = searches.hydrate;
export const clearCustomerSearchCache = searches.clear;
