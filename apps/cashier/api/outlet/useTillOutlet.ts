import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo, useSyncExternalStore } from 'react';
import { useStore } from '../../platform/createStore';
import { getPairing, subscribePairing } from '../device/pairing';
import { outletChanges, withChanges } from './outletChanges';
import { getOutlet, peekCachedOutlets, subscribeOutletsCache } from './outlets';

export const useTillPairing = () => useSyncExternalStore(subscribePairing, getPairing);

/** The outlet that this device works for; undefined until it is known. */
export function useTillOutlet(): Outlet | undefined {
  useTillPairing();
  useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets);
  return getTillOutlet();
}

/** The same for the settings: what somebody has just chosen there shows before the server has answered. */
export function useOutletAsSet(): Outlet | undefined {
  const outlet = useTillOutlet();
  const steps = useStore(outletChanges, (all) => all[outlet?.id ?? '']);
  return useMemo(() => outlet && withChanges(outlet, steps), [outlet, steps]);
}

export function getTillOutlet(): Outlet | undefined {
  const outletId = getPairing()?.outletId;
  return getOutlet(outletId);
}

/** On a new till, until the server has answered: it knows neither how it sells nor which taxes there are. */
export const useLacksOutlet = (): boolean => {
  const isPaired = useTillPairing()?.outletId !== undefined;
  return useTillOutlet() === undefined && isPaired;
};

const NONE: readonly Outlet[] = [];

/** All of the business that this person works in; empty until they are known. */
export const useOutlets = (): readonly Outlet[] =>
  useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets) ?? NONE;
