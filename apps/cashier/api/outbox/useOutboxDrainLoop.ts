import { useEffect } from 'react';
import { lifecycle } from '../../platform/lifecycle';
import {
  tickClearInterval,
  tickClearTimeout,
  tickSetInterval,
  tickSetTimeout,
} from '../../platform/tickSource';
import { currentStatus, drainHoldRemainingMs, networkLinkDown, probeNow } from '../online/onlineStatus';
import { subscribeReconnect } from '../online/reconnect';
import { getActiveTenant } from '../storage/activeTenant';
import { drain } from './drain';
import { startSideUploads } from './files/startSideUploads';
import { startDrainLoop } from './loop';
import { pendingCount } from './queue/counts';
import { adoptLegacyQueue } from './queue/guard';
import { sendUndoable } from './queue/undoable';

/** The shell runs it for as long as someone is signed in. */
export function useOutboxDrainLoop(enabled: boolean) {
  useEffect(() => {
    if (!enabled) return;
    // Sales of the first version name no business, and nobody else would ever send them.
    adoptLegacyQueue(getActiveTenant()).catch((error) => console.warn('outbox: nobody’s writes stay', error));
    // What the last run let somebody take back: the button for it is gone.
    sendUndoable();
    const endUploads = startSideUploads();
    const endLoop = startDrainLoop({
      drain: () => drain({ sendWhileOffline: true }),
      pendingCount,
      online: () => currentStatus() !== 'offline',
      deviceConnected: () => !networkLinkDown(),
      holdOffMs: drainHoldRemainingMs,
      probeNow: () => void probeNow(),
      // Two drains are one, so a connection that flickers does no harm.
      onReconnect: (callback) => subscribeReconnect(callback, { debounceMs: 0 }),
      onForeground: lifecycle.onForeground,
      every(callback, ms) {
        const timer = tickSetInterval(callback, ms);
        return () => tickClearInterval(timer);
      },
      later(callback, ms) {
        const timer = tickSetTimeout(callback, ms);
        return () => tickClearTimeout(timer);
      },
    });
    return () => {
      endLoop();
      endUploads();
    };
  }, [enabled]);
}
