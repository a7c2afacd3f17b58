import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { createStore, useStore } from '../platform/createStore';

/** The owner who has opened a business here and still has to set it up. */
const PENDING_KEY = 'meradin.cashier.onboarding.pending.v1';
/** "finished" or "exited", until the server knows that the setup has ended. */
const ENDED_KEY = 'meradin.cashier.onboarding.ended.v1';

/** Somebody asked for the setup, or has just signed up. */
const isOpen = createStore(false, 'device');
export const useSetupOpen = () => useStore(isOpen);
export const openSetup = () => isOpen.set(true);
export const closeSetup = () => isOpen.set(false);

function keep(key: string, value: string): void {
  try {
    setStringSync(key, value);
  } catch (error) {
    console.warn('shell: the setup is found in the settings only', error);
  }
}

export function markOnboardingPending(userId: string): void {
  keep(PENDING_KEY, userId);
  // It was that of an earlier business on this device.
  clearSetupEnded();
}
/** The mark is that of one person: whoever else works this till isn't led into their setup. */
export const isOnboardingPending = (userId: string): boolean => getStringSync(PENDING_KEY) === userId;
/** Somebody opened a business here, and is still in their first setup. */
export const isFirstSetup = (): boolean => Boolean(getStringSync(PENDING_KEY));
export const clearOnboardingPending = () => deleteSync(PENDING_KEY);

export type SetupEnd = 'finished' | 'exited';
export const markSetupEnded = (how: SetupEnd) => keep(ENDED_KEY, how);
export function owedSetupEnd(): SetupEnd | null {
  const how = getStringSync(ENDED_KEY);
  return how === 'finished' || how === 'exited' ? how : null;
}
export const clearSetupEnded = () => deleteSync(ENDED_KEY);
