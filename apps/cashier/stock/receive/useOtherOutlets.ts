import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo, useSyncExternalStore } from 'react';
import { peekCachedOutlets, subscribeOutletsCache } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';

/** Where goods can be sent from here. */
export function useOtherOutlets(): readonly Outlet[] {
  const own = useTillPairing()?.outletId;
  const outlets = useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets);
  return useMemo(
    () => (outlets ?? []).filter(({ id, archived_at }) => id !== own && !archived_at),
    [outlets, own],
  );
}
