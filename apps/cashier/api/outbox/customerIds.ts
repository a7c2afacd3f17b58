import { getStringSync, setStringSync } from '../storage/fastStorage';
import { CUSTOMER_ID_MAP_KEY } from '../storage/keys';
import type { OutboxEntry } from './entry';
import { mapTexts } from './mapTexts';
import { effectiveTenant } from './owner';
import { placeholdersIn } from './placeholders';

/** For each business, what the server calls the customers and rental players that were made on the device. */
type IdMap = Record<string, Record<string, string>>;

let known: IdMap | null = null;

function loadIds(): IdMap {
  if (known) return known;
  const text = getStringSync(CUSTOMER_ID_MAP_KEY);
  // Not remembered: before the store is open it answers the same.
  if (text === null) return {};
  try {
    const stored: unknown = JSON.parse(text);
    known = typeof stored === 'object' && stored !== null ? (stored as IdMap) : {};
  } catch {
    known = {};
  }
  return known;
}

export const customerBucketOf = (entry: Pick<OutboxEntry, 'tenantId'>) => effectiveTenant(entry) ?? '';

export const resolvedCustomerId = (bucket: string, localId: string): string | null =>
  loadIds()[bucket]?.[localId] ?? null;

export function rememberCustomerId(bucket: string, localId: string, serverId: string) {
  const ids = loadIds();
  known = { ...ids, [bucket]: { ...ids[bucket], [localId]: serverId } };
  setStringSync(CUSTOMER_ID_MAP_KEY, JSON.stringify(known));
}

/** The entry with the server's id for each customer that has one by now. */
export function withKnownCustomers<E extends OutboxEntry>(entry: E): E {
  const isCustomer = (id: string) => id.startsWith('cust-local-');
  if (!placeholdersIn(entry).some(isCustomer)) return entry;
  const bucket = customerBucketOf(entry);
  return mapTexts(entry, (text) => (isCustomer(text) && resolvedCustomerId(bucket, text)) || text);
}
