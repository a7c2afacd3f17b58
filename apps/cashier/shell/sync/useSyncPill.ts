import { useEffect, useState } from 'react';
import { probeNow, serverDown, useConnectivity, useOnlineStatus } from '../../api/online/onlineStatus';
import { syncNow } from '../../api/outbox/drain';
import { openView } from '../currentView';
import { type SyncPhase, syncView } from './syncView';
import { useOutboxCounts } from './useOutboxCounts';

/** For so long the pill says how the sending ended. */
const OUTCOME_MS = 4000;

export function useSyncPill() {
  const counts = useOutboxCounts();
  const offline = useOnlineStatus() === 'offline';
  useConnectivity();
  const [phase, setPhase] = useState<SyncPhase>('idle');
  useEffect(() => {
    if (phase !== 'ok' && phase !== 'err') return;
    const timer = setTimeout(() => setPhase('idle'), OUTCOME_MS);
    return () => clearTimeout(timer);
  }, [phase]);

  const view = syncView({ ...counts, offline, serverDown: serverDown(), phase });

  async function onPress() {
    if (view.action === 'probeAndQueue') void probeNow();
    if (view.action === 'queue' || view.action === 'probeAndQueue') openView('sinkron');
    if (view.action !== 'sync') return;
    setPhase('syncing');
    const sent = await syncNow().then(
      ({ remaining, quarantined }) => remaining === 0 && quarantined === 0,
      () => false,
    );
    setPhase(sent ? 'ok' : 'err');
  }
  return { view, onPress };
}
