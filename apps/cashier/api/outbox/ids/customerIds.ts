import { getActiveTenant } from '../../storage/activeTenant';
import { getStringSync, setStringSync } from '../../storage/fastStorage';
import { CUSTOMER_ID_MAP_KEY } from '../../storage/keys';
import type { OutboxEntry } from '../queue/entry';
import { getLists } from '../queue/lists';
import { effectiveTenant } from '../queue/owner';
import { customerRefsOf, isLocalCustomer, withCustomerRef } from './customerRefs';
import { mapTexts } from './mapTexts';
import { placeholdersIn } from './placeholders';

/**
 * For each business, what the server calls the customers that were made on the device. Stored, since a cart or a
 * refused sale may name them days later. Older versions kept rental players here, too.
 */
type IdMap = Record<string, Record<string, string>>;

let known: IdMap | null = null;

function loadCustomerIdMap(): IdMap {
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

function save(ids: IdMap) {
  known = ids;
  setStringSync(CUSTOMER_ID_MAP_KEY, JSON.stringify(ids));
}

export const customerBucketOf = (entry: Pick<OutboxEntry, 'tenantId'>) => effectiveTenant(entry) ?? '';

export function resolvedCustomerId(bucket: string, localId: string): string | null {
  const id = loadCustomerIdMap()[bucket]?.[localId];
  // Any text may be asked for, also the name of something that every object has.
  return typeof id === 'string' ? id : null;
}

export function rememberCustomerId(bucket: string, localId: string, serverId: string) {
  const ids = loadCustomerIdMap();
  save({ ...ids, [bucket]: { ...ids[bucket], [localId]: serverId } });
}

/** The entry with the server's id for each customer that has one by now. */
export function withKnownCustomers<E extends OutboxEntry>(entry: E): E {
  const bucket = customerBucketOf(entry);
  const isKnown = (id: string) => resolvedCustomerId(bucket, id) !== null;
  if (!placeholdersIn(entry).some(isKnown)) return entry;
  return mapTexts(entry, (text) => resolvedCustomerId(bucket, text) ?? text);
}

export const isCreateQueued = (queue: readonly OutboxEntry[], localId: string) =>
  queue.some((entry) => entry.kind === 'createCustomer' && entry.localCustomerId === localId);

/**
 * The id to send for a customer: null while the server has yet to make it, the local id itself when it was
 * refused or taken back, and else the server's.
 */
export function liveCustomerId(id: string): string | null {
  if (!isLocalCustomer(id)) return id;
  const serverId = resolvedCustomerId(getActiveTenant() ?? '', id) ?? resolvedCustomerId('', id);
  return serverId ?? (isCreateQueued(getLists().queue, id) ? null : id);
}

/**
 * The entry as it can be sent: customers that were refused are left out where the rest means something without
 * them. Null while one of them is still to be made.
 */
export function resolveCustomerRefsForWire(
  entry: OutboxEntry,
  isStillQueued: (localCustomerId: string) => boolean,
): OutboxEntry | null {
  const resolved = withKnownCustomers(entry);
  const unknown = customerRefsOf(resolved);
  if (unknown.some(isStillQueued)) return null;
  return unknown.reduce((present, id) => withCustomerRef(present, id, null), resolved);
}
