import { createChannel } from '../../platform/createChannel';

/**
 * Why the browser's storage can't be relied on. "indexeddb" and "localstorage" mean that saving fails,
 * "outdated" that another tab goes on with the work. A phone never raises any.
 */
const reasons = new Set<string>();
const healthNews = createChannel<boolean>('storage health');
const saveBlockedNews = createChannel<boolean>('storage health');
let saveBlockedTold = false;

export const isStorageDegraded = () => reasons.size > 0;
export const isStorageOutdated = () => reasons.has('outdated');
export const isSaveBlocked = () => reasons.has('indexeddb') || reasons.has('localstorage');

/** The listener gets whether the storage is degraded. */
export const subscribeStorageHealth = healthNews.subscribe;
/** The listener gets whether saving is blocked. */
export const subscribeSaveBlocked = saveBlockedNews.subscribe;

export function raiseDegraded(reason: string) {
  const wasHealthy = reasons.size === 0;
  reasons.add(reason);
  if (wasHealthy) healthNews.emit(true);
  tellSaveBlocked();
}

export function clearDegraded(reason: string) {
  if (!reasons.delete(reason)) return;
  if (reasons.size === 0) healthNews.emit(false);
  tellSaveBlocked();
}

function tellSaveBlocked() {
  if (isSaveBlocked() === saveBlockedTold) return;
  saveBlockedTold = !saveBlockedTold;
  saveBlockedNews.emit(saveBlockedTold);
}
