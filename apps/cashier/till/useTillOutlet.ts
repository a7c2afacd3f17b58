import type { Outlet } from '@meradin/wire/outlets';
import { useSyncExternalStore } from 'react';
import { getPairing, subscribePairing } from '../api/device/pairing';
import { peekCachedOutlets, subscribeOutletsCache } from '../api/outlets';

export const useTillPairing = () => useSyncExternalStore(subscribePairing, getPairing, getPairing);

/** The outlet that this device works for; undefined until it is known. */
export function useTillOutlet(): Outlet | undefined {
  const outletId = useTillPairing()?.outletId;
  const outlets = useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets, peekCachedOutlets);
  return outlets?.find(({ id }) => id === outletId);
}
