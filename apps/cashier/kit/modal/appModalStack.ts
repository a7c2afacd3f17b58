import { createContext, useContext, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import { onEscapeKey } from '../../platform/escapeKey';
import { hold } from './hold';

/** Stands for one open modal or popover; compared by identity. */
export interface AppModalEntry {
  requestClose?: () => void;
}

/** In the order in which they opened: keys belong to the last. */
const escapeStack = createStore<readonly AppModalEntry[]>([], 'device');
const shownCount = createStore(0, 'device');

export const AppModalEntryContext = createContext<AppModalEntry | null>(null);
export const AppModalDepthContext = createContext(0);

export function registerAppModal(entry: AppModalEntry): void {
  escapeStack.set((stack) => [...stack, entry]);
}

export function unregisterAppModal(entry: AppModalEntry): void {
  escapeStack.set((stack) => {
    const at = stack.indexOf(entry);
    return at < 0 ? stack : stack.filter((_, index) => index !== at);
  });
}

/** Asks what opened last to close; false when nothing is open. */
export function closeTopAppModal(): boolean {
  const top = escapeStack.get().at(-1);
  top?.requestClose?.();
  return top !== undefined;
}
onEscapeKey(closeTopAppModal);

export const useAnyAppModalOpen = () => useStore(escapeStack, (stack) => stack.length > 0);

/** Whether keys are for the component that asks; it passes what `useAppModalEntry` gave it. */
export const appModalKeyboardIsMine = (entry: AppModalEntry | null) =>
  (escapeStack.get().at(-1) ?? null) === entry;
export const useAppModalEntry = () => useContext(AppModalEntryContext);

export const markModalShown = () => hold(shownCount);
export const modalsShown = shownCount.get;
export const useModalsShown = () => useStore(shownCount);

/** `ownModal`: the caller itself draws a modal and asks what stands above that one. */
export function useNoModalAbove(ownModal = false): boolean {
  const depth = useContext(AppModalDepthContext);
  return useModalsShown() <= depth + (ownModal ? 1 : 0);
}

/**
 * Registers the caller for as long as it is mounted. Null at first: whoever draws its content only once it has the
 * entry stands below the modals within that content, also when all open at once.
 */
export function useOpenEntry(onRequestClose: () => void): AppModalEntry | null {
  const [entry, setEntry] = useState<AppModalEntry | null>(null);
  const requestClose = useEffectEvent(onRequestClose);
  useLayoutEffect(() => {
    const mine: AppModalEntry = { requestClose: () => requestClose() };
    registerAppModal(mine);
    setEntry(mine);
    return () => unregisterAppModal(mine);
  }, []);
  return entry;
}
