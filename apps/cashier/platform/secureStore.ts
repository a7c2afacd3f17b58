import * as SecureStore from 'expo-secure-store';

/** Small secrets and records: sessions, pairings, keys. Each call may fail; the caller decides what that means. */
export const secureStore = {
  sealed: true,
  get: (key: string): Promise<string | null> => SecureStore.getItemAsync(key),
  set: (key: string, value: string): Promise<void> => SecureStore.setItemAsync(key, value),
  delete: (key: string): Promise<void> => SecureStore.deleteItemAsync(key),
};
