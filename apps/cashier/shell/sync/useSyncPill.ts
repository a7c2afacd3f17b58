/*
 * Decides what the sync pill shows and what a press on it does. The outbox counts, the connection
 * and the phase of a sending go through `syncView` at each render, and `onPress` follows the
 * action that comes out. A sending sets the phase to `syncing`, then to `ok` or `err`, and a timer
 * leads back to `idle`.
 */
import { useEffect, useState } from 'react';
import { pillSync } from '../../api/manualSync';
import { probeNow, serverDown, useConnectivity, useOnlineStatus } from '../../api/online/onlineStatus';
import { syncNow } from '../../api/outbox/drain';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { openView } from '../currentView';
import { type SyncPhase, syncView } from './syncView';
import { useOutboxCounts } from './useOutboxCounts';

/** For so long the pill says how the sending ended. */
const OUTCOME_MS = 4000;

/** What other subjects do for the pill. They put their functions here at start-up. */
export const pillSlots = { refreshCatalog: async (): Promise<unknown> => undefined };

export function useSyncPill() {
  const t = useT();
  const toast = useToast();
  const counts = useOutboxCounts();
  const offline = useOnlineStatus() === 'offline';
  // Called only to render again when the connection changes, as `serverDown()` below is a plain
  // call that reads the state of the moment.
  useConnectivity();
  const [phase, setPhase] = useState<SyncPhase>('idle');
  useEffect(() => {
    if (phase !== 'ok' && phase !== 'err') return;
    const timer = setTimeout(() => setPhase('idle'), OUTCOME_MS);
    // A new sending within the four seconds clears the old timer, which would otherwise set its
    // phase to `idle` midway.
    return () => clearTimeout(timer);
  }, [phase]);

  const view = syncView({ ...counts, offline, serverDown: serverDown(), phase });
  const openQueue = () => openView('sinkron');

  async function sync() {
    setPhase('syncing');
    const { pending } = counts;
    // Read at the press rather than at import, so that a function put there later is found.
    const { refreshCatalog } = pillSlots;
    try {
      const { ok, toast: told } = await pillSync({ pending, refreshCatalog, sync: syncNow, serverDown });
      setPhase(ok ? 'ok' : 'err');
      if (!told) return;
      const { key, vars, tone, ms } = told;
      // The pill only sends: this leads to what didn't go.
      const action = ok ? undefined : { label: t('sync.pill.look'), onPress: openQueue };
      // A failure stays for six seconds whatever `ms` says, which leaves time to press its button.
      toast.show(t(key, vars), { tone, ms: ok ? ms : 6000, wrap: true, action });
    } catch (error) {
      console.warn('sync: the menu was not refreshed', error);
      setPhase('err');
    }
  }

  async function onPress() {
    // Not awaited, so the queue opens while the probe is still under way.
    if (view.action === 'probeAndQueue') void probeNow();
    if (view.action === 'queue' || view.action === 'probeAndQueue') openQueue();
    if (view.action === 'sync') await sync();
  }
  return { view, onPress };
}
