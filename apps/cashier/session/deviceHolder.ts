import { LAST_MERCHANT_USER_KEY, MERCHANT_SESSION_KEY } from '../api/storage/keys';
import { secureStore } from '../platform/storage/secureStore';

/** Whose data the device may still hold: the account that is signed in, or else the last one that was. */
export interface DeviceHolder {
  hasRecord: boolean;
  /** Empty when the record can't be read. */
  userID: string;
}

export async function peekStoredSessionUser(): Promise<DeviceHolder> {
  const stored = await secureStore.get(MERCHANT_SESSION_KEY).catch(() => null);
  if (stored) return { hasRecord: true, userID: userIn(stored) };
  const userID = await getLastKnownUserID();
  return { hasRecord: userID !== '', userID };
}

export function userIn(storedSession: string): string {
  try {
    const id = JSON.parse(storedSession)?.user?.userID;
    return typeof id === 'string' ? id : '';
  } catch {
    return '';
  }
}

export const getLastKnownUserID = async (): Promise<string> =>
  (await secureStore.get(LAST_MERCHANT_USER_KEY).catch(() => null)) ?? '';

export async function rememberLastUser(userID: string): Promise<void> {
  if (userID) await secureStore.set(LAST_MERCHANT_USER_KEY, userID).catch(() => undefined);
}

export const forgetLastKnownUser = (): Promise<void> =>
  secureStore.delete(LAST_MERCHANT_USER_KEY).catch(() => undefined);
