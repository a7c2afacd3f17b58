/*
 * Gathers storage health, payment state, connection and queue counts, and lets saveOverlayState
 * decide whether the overlay shows and whether a reload is offered. Two actions go with it: a
 * retry, whose progress is kept here, and a reload of the page.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { Platform } from 'react-native';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { ownPendingCount, pendingCount } from '../api/outbox/queue/counts';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { flush, hasUnconfirmedQueue, retrySave } from '../api/storage/fastStorage';
import { allowNextUnload, saveOverlayState } from '../api/storage/saveGuard';
import { isStorageDegraded, subscribeStorageHealth } from '../api/storage/storageHealth';
import { usePaymentInProgress } from '../api/write/paymentInProgress';

async function countQueued() {
  // What isn't this till's own is the rest of the total: 5 pending with 3 own gives 2 for others.
  const [own, all] = await Promise.all([ownPendingCount(), pendingCount()]);
  return { own, other: all - own };
}
const nothing = { own: 0, other: 0 };

export type SaveOverlayView = ReturnType<typeof useSaveOverlay>;

/** What there is to say and to do while the browser refuses to save. On a phone it never does. */
export function useSaveOverlay(tillActive: boolean) {
  const degraded = useSyncExternalStore(subscribeStorageHealth, isStorageDegraded);
  const paymentInProgress = usePaymentInProgress();
  const online = useOnlineStatus() === 'online';
  const { own, other } = useOutboxValue(countQueued, nothing);
  const unconfirmed = hasUnconfirmedQueue();
  const [retry, setRetry] = useState<'none' | 'running' | 'failed'>('none');
  const { show, offerReload } = saveOverlayState({
    web: Platform.OS === 'web',
    tillActive,
    degraded,
    paymentInProgress,
    sendableQueued: own > 0,
    unconfirmedQueue: unconfirmed,
  });
  useEffect(() => {
    // A retry that failed must not still be shown as failed when the overlay comes up another
    // time.
    if (!show) setRetry('none');
  }, [show]);

  return {
    show,
    offerReload,
    /** Writes that this till could send. */
    pendingCount: own,
    /** Writes that wait for another business. */
    otherQueued: other,
    unconfirmed,
    online,
    retrying: retry === 'running',
    retryFailed: retry === 'failed',
    onRetry: async () => {
      setRetry('running');
      // A store that opens only now starts the page anew.
      const endAllowance = allowNextUnload();
      // The allowance is asked for before this call, since the page may start anew while it runs.
      // If nothing was saved, a rejection included, it is withdrawn, so that a later unload is
      // guarded again.
      const saved = await retrySave().catch(() => false);
      if (!saved) endAllowance();
      setRetry(saved ? 'none' : 'failed');
    },
    onReload: async () => {
      allowNextUnload();
      // The flush is awaited so that the writes get their chance before the page goes. A rejection
      // is swallowed and doesn't stop the reload.
      await flush().catch(() => false);
      location.reload();
    },
  };
}
