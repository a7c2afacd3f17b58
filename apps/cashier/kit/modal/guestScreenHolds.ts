import { allOf } from '../../platform/allOf';
import { createStore, useStore } from '../../platform/createStore';
import { hold } from './hold';

/** While a guest holds the device, what is meant for the staff stays out of sight. */
const modals = createStore(0, 'device');
const toasts = createStore(0, 'device');

export const holdGuestModals = () => hold(modals);
export const holdGuestToasts = () => hold(toasts);

export const guestToastsHeld = () => toasts.get() > 0;
export const useGuestModalsHeld = () => useStore(modals, (holders) => holders > 0);

export function subscribeGuestScreen(listener: () => void): () => void {
  const ends = [modals.subscribe(listener), toasts.subscribe(listener)];
  return allOf(ends);
}
