import { deleteItemAsync, getItemAsync, setItemAsync } from '../api/storage/fastStorage';
import { secureStore } from '../platform/storage/secureStore';

const OWNER_LOCK_KEY = 'meradin.cashier.ownerLocked.v1';

/** In both, so that the lock survives when one of them is wiped. */
const stores = [
  { get: getItemAsync, set: setItemAsync, delete: deleteItemAsync },
  { get: secureStore.get, set: secureStore.set, delete: secureStore.delete },
];

/** The next start asks who works the till, also when the owner's account could enter at once. False: not stored. */
export async function markOwnerLocked(): Promise<boolean> {
  const kept = stores.map(async (store) => {
    await store.set(OWNER_LOCK_KEY, '1');
    return (await store.get(OWNER_LOCK_KEY)) !== null;
  });
  return (await Promise.allSettled(kept)).some((result) => result.status === 'fulfilled' && result.value);
}

/** A store that can't be read counts as locked. */
export async function isOwnerLocked(): Promise<boolean> {
  const marks = await Promise.allSettled(stores.map((store) => store.get(OWNER_LOCK_KEY)));
  return marks.some((result) => result.status === 'rejected' || result.value !== null);
}

export async function clearOwnerLocked(): Promise<void> {
  await Promise.allSettled(stores.map((store) => store.delete(OWNER_LOCK_KEY)));
}
