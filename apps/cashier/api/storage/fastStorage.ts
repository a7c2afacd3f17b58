import { fastStore } from '../../platform/storage/fastStore';
import { getActiveTenant, getLastActiveTenant } from './activeTenant';
import { OUTBOX_KEY, QUARANTINE_KEY } from './keys';
import { createListStore, type ListStore } from './listStore';
import { followOwner, type StoreBackend, withOwnerSync } from './ownerSync';
import { clearDegraded, raiseDegraded } from './storageHealth';

/** The lists of unsent writes are stored item by item; `getStringSync` of their keys gives the whole as JSON. */
const lists = new Map<string, ListStore>();
export const queueList = storedList(OUTBOX_KEY);
export const quarantineList = storedList(QUARANTINE_KEY);

const inner: StoreBackend = {
  getString: (key) => (lists.get(key) ?? plain(key)).getText(),
  setString: (key, value) => (lists.get(key) ?? plain(key)).setText(value),
  remove: (key) => (lists.get(key) ?? plain(key)).setText(null),
};
const currentTenant = () => getActiveTenant() ?? getLastActiveTenant();
const backend = withOwnerSync(inner, currentTenant);

function storedList(key: string): ListStore {
  const list = createListStore(fastStore, key, () => followOwner(inner, currentTenant(), key));
  lists.set(key, list);
  return list;
}

function plain(key: string): Pick<ListStore, 'getText' | 'setText'> {
  return {
    getText: () => fastStore.getString(key),
    setText: (value) => (value === null ? fastStore.remove(key) : fastStore.setString(key, value)),
  };
}

fastStore.subscribeTrouble(({ reason, present }) =>
  present ? raiseDegraded(reason) : clearDegraded(reason),
);

export const getStringSync = backend.getString;
export const setStringSync = backend.setString;
export const deleteSync = backend.remove;

/** These wait for the store to be open, so modules may call them while the program is still starting. */
export async function getItemAsync(key: string): Promise<string | null> {
  await fastStore.hydrate();
  return getStringSync(key);
}
export async function setItemAsync(key: string, value: string): Promise<void> {
  await fastStore.hydrate();
  setStringSync(key, value);
}
export async function deleteItemAsync(key: string): Promise<void> {
  await fastStore.hydrate();
  deleteSync(key);
}

/** Before anything reads: until then a browser's store knows nothing. Never rejects. */
export const hydrateFastStorage = fastStore.hydrate;

/** The stored catalog reads as null until this has resolved. */
export const bringStoredCatalog = fastStore.bringLate;

/** Whether everything written so far is on the disk. */
export const flush = fastStore.flush;
export const retrySave = fastStore.retrySave;

/**
 * Waits until the changes of the two lists are where the next start finds them. A write may be reported as
 * queued only after this said true.
 */
export const listsSaved = fastStore.commitsSaved;
export const hasUnconfirmedQueue = fastStore.hasUnconfirmedCommits;

/** For the tab that found the store in use elsewhere ("outdated"): goes on here, from a fresh start. */
export const takeOverStorage = fastStore.takeOver;

/** Cached server data lies in files, which their own caches clear. */
export const wipeFencedCaches = () => {};
