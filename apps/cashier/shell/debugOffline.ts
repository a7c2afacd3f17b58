import { isForcedOffline, setForcedOffline } from '../api/online/onlineStatus';
import { deleteItemAsync, getItemAsync, setItemAsync } from '../api/storage/fastStorage';
import { createChannel } from '../platform/createChannel';

const KEY = 'meradin.cashier.debug.forceOffline.v1';
const changes = createChannel<boolean>('debug offline');

export const isDebugBuild = () => typeof __DEV__ === 'boolean' && __DEV__;

/** Development builds can act as if the server could not be reached. */
export const isDebugOffline = isForcedOffline;
export const subscribeDebugOffline = changes.subscribe;

function turn(on: boolean) {
  if (on === isForcedOffline()) return false;
  setForcedOffline(on);
  changes.emit(on);
  return true;
}

export function setDebugOffline(on: boolean) {
  if (turn(on)) setItemAsync(KEY, on ? '1' : '0').catch(() => undefined);
}

/** Once at the start. A release build never comes back offline. */
export async function bootstrapDebugOffline(): Promise<void> {
  try {
    if (isDebugBuild()) {
      if ((await getItemAsync(KEY)) === '1') turn(true);
    } else {
      turn(false);
      await deleteItemAsync(KEY);
    }
  } catch {
    // Without the store there is nothing to go back to.
  }
}
