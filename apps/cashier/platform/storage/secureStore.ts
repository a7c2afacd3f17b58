import * as SecureStore from 'expo-secure-store';
import { createTurns } from '../createTurns';

/** The value that was given last has to stay. */
const inTurn = createTurns();

/** Small secrets and records: sessions, pairings, keys. Each call may fail; the caller decides what that means. */
export const secureStore = {
  sealed: true,
  get: (key: string): Promise<string | null> => SecureStore.getItemAsync(key),
  set: (key: string, value: string): Promise<void> => inTurn(() => SecureStore.setItemAsync(key, value)),
  delete: (key: string): Promise<void> => inTurn(() => SecureStore.deleteItemAsync(key)),
};
