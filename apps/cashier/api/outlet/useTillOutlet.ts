import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useSyncExternalStore } from 'react';
import { getPairing, subscribePairing } from '../device/pairing';
import { peekCachedOutlets, subscribeOutletsCache } from './outlets';

export const useTillPairing = () => useSyncExternalStore(subscribePairing, getPairing, getPairing);

/** The outlet that this device works for; undefined until it is known. */
export function useTillOutlet(): Outlet | undefined {
  useTillPairing();
  useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets, peekCachedOutlets);
  return getTillOutlet();
}

export function getTillOutlet(): Outlet | undefined {
  const outletId = getPairing()?.outletId;
  return peekCachedOutlets()?.find(({ id }) => id === outletId);
}

const NONE: readonly Outlet[] = [];

/** All of the business that this person works in; empty until they are known. */
export const useOutlets = (): readonly Outlet[] =>
  useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets, peekCachedOutlets) ?? NONE;
