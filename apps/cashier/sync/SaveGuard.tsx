import { useSyncExternalStore } from 'react';
import { isStorageDegraded, isStorageOutdated, subscribeStorageHealth } from '../api/storage/storageHealth';
import { isKitchenPhase } from '../shell/boot/bootPhase';
import { useRootState } from '../shell/boot/rootState';
import { useCurrentView } from '../shell/currentView';
import { OtherTabOverlay } from './OtherTabOverlay';
import { SaveBlockedOverlay } from './SaveBlockedOverlay';
import { useSaveOverlay } from './useSaveOverlay';

/** Stands at the root: a browser may refuse to save before anybody has signed in. */
export function SaveGuard() {
  const { phase } = useRootState();
  const degraded = useSyncExternalStore(subscribeStorageHealth, isStorageDegraded);
  if (!degraded || phase === null || isKitchenPhase(phase)) return null;
  return isStorageOutdated() ? <OtherTabOverlay /> : <SavingBlocked />;
}

/** Nobody sells on a page that can't keep the sale. The other views stay open, the send queue among them. */
function SavingBlocked() {
  const view = useSaveOverlay(useCurrentView() === 'kasir');
  return <SaveBlockedOverlay {...view} />;
}
