import { secureStore } from '../../platform/storage/secureStore';

const KEY = 'meradin.cashier.pinAskAfterSignIn.v1';

/** An owner who signs in with the password shows the PIN once, so that it opens the till offline as well. */
export const markPinAskAfterSignIn = (): Promise<void> => secureStore.set(KEY, '1');
export const pinAskAfterSignInPending = async (): Promise<boolean> => (await secureStore.get(KEY)) === '1';
export const clearPinAskAfterSignIn = (): Promise<void> => secureStore.delete(KEY);
