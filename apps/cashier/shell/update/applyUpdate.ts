/*
 * Lets one registered handle replace the running program and turns its answer into a message.
 * Registering mirrors the handle's readiness into a device store that the hook reads; a press on
 * the chip calls the handle and shows a toast for results that have a refusal text. Without a
 * handle nothing is ready, and an attempt ends in 'not-ready'.
 */
import { useRef } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useOptionalToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';

export type ApplyResult =
  | 'applied'
  | 'not-ready'
  | 'cart'
  | 'payment'
  | 'typing'
  | 'not-at-rest'
  | 'printing'
  | 'cannot-save'
  | 'unconfirmed'
  | 'queue-unsaved'
  | 'flush-failed'
  | 'quarantine'
  | 'activation-timeout';

/** What can put a newer program in the place of this one while it runs. */
export interface UpdateHandle {
  applyNow: () => Promise<ApplyResult>;
  isReady: () => boolean;
  subscribe: (listener: () => void) => () => void;
}

let handle: UpdateHandle | null = null;
let endSubscription = () => {};
const ready = createStore(false, 'device');

export function registerUpdateHandle(next: UpdateHandle | null): void {
  // The old subscription ends first, so a replaced handle can't go on writing its readiness into
  // the store.
  endSubscription();
  handle = next;
  const look = () => ready.set(next?.isReady() ?? false);
  endSubscription = next?.subscribe(look) ?? (() => {});
  // The handle may have been ready before it was registered, so it is read once without waiting
  // for a change.
  look();
}

export const applyUpdateNow = async (): Promise<ApplyResult> => (await handle?.applyNow()) ?? 'not-ready';

export const updateReadyNow = ready.get;
export const useUpdateReady = () => useStore(ready);

/**
 * 'applied' and 'not-ready' have no entry, so after them a press stays silent.
 */
const REFUSALS: Partial<Record<string, string>> = {
  cart: 'shell.update.finishFirst',
  payment: 'shell.update.finishFirst',
  typing: 'shell.update.finishFirst',
  'not-at-rest': 'shell.update.goToKasir',
  printing: 'shell.update.printing',
  'cannot-save': 'shell.update.notSaved',
  unconfirmed: 'shell.update.notSaved',
  'queue-unsaved': 'shell.update.notSaved',
  'flush-failed': 'shell.update.notSaved',
  quarantine: 'shell.update.quarantine',
  'activation-timeout': 'shell.update.retry',
} satisfies Partial<Record<ApplyResult, string>>;

export const updateRefusalKey = (result: string): string | undefined => REFUSALS[result];

export function useUpdateChipPress(): () => Promise<void> {
  const toast = useOptionalToast();
  const t = useT();
  const busy = useRef(false);
  return async () => {
    if (busy.current) return;
    busy.current = true;
    // A rejection becomes the retry text here, so it can't leave `busy` set.
    const refusal = await applyUpdateNow().then(updateRefusalKey, () => 'shell.update.retry');
    if (refusal) toast?.show(t(refusal), { tone: 'warn' });
    busy.current = false;
  };
}
