import { createContext, useContext, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import { onEscapeKey } from '../../platform/escapeKey';

/** Stands for one open modal or popover; compared by identity. */
export interface AppModalEntry {
  /** Higher than that of all that opened before it, wherever they stand in the tree. */
  number: number;
  requestClose?: () => void;
}

/** In the order in which they opened: keys belong to the last. */
const escapeStack = createStore<readonly AppModalEntry[]>([], 'device');
/** Those in sight that count as a modal above a screen. */
const shownModals = createStore<readonly AppModalEntry[]>([], 'device');
let opened = 0;

export const AppModalEntryContext = createContext<AppModalEntry | null>(null);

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
export const hasAppModalAbove = (entry: AppModalEntry) =>
  escapeStack.get().some(({ number }) => number > entry.number);
export const useAppModalEntry = () => useContext(AppModalEntryContext);

export function markModalShown(entry: AppModalEntry): () => void {
  shownModals.set((shown) => [...shown, entry]);
  return () => shownModals.set((shown) => shown.filter((other) => other !== entry));
}
export const modalsShown = () => shownModals.get().length;
export const useModalsShown = () => useStore(shownModals, (shown) => shown.length);

/** Of two that stand beside each other in the tree, only the later one is in front. */
export function useNoModalAbove(): boolean {
  const own = useAppModalEntry()?.number ?? 0;
  return useStore(shownModals, (shown) => shown.every(({ number }) => number <= own));
}

/**
 * Registers the caller for as long as it is mounted. Null at first: whoever draws its content only once it has the
 * entry stands below the modals within that content, also when all open at once.
 */
export function useOpenEntry(onRequestClose: () => void): AppModalEntry | null {
  const [entry, setEntry] = useState<AppModalEntry | null>(null);
  const requestClose = useEffectEvent(onRequestClose);
  useLayoutEffect(() => {
    opened += 1;
    const mine: AppModalEntry = { number: opened, requestClose: () => requestClose() };
    registerAppModal(mine);
    setEntry(mine);
    return () => unregisterAppModal(mine);
  }, []);
  return entry;
}
