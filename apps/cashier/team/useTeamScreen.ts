import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { getLists, subscribe } from '../api/outbox/queue/lists';
import { useOutlets } from '../api/outlet/useTillOutlet';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { listStaff } from '../api/team/staff';
import { fetchTeam, getCachedTeamFor, hydrateTeamCache } from '../api/team/team';
import { failedFetch, LOADING_FETCH, okFetch, startFetch } from '../kit/load/loadState';
import { useLoadView } from '../kit/load/useLoadView';
import { useRetryWhenBack } from '../kit/load/useRetryWhenBack';
import { useStaffSession } from '../session/staffSession';
import { teamFromWire } from './teamView';

/** Who works here: at once as the device remembers it, then as the server knows it. */
export function useTeamScreen() {
  const viewerId = useStaffSession()?.staffId ?? '';
  const [team, setTeam] = useState(() => getCachedTeamFor(viewerId || undefined));
  const [fetched, setFetched] = useState(LOADING_FETCH);
  const newest = useRef(0);

  const reload = useCallback(async () => {
    const round = ++newest.current;
    setFetched(startFetch);
    try {
      // With whom the viewer may change, which the rest of the till goes by, too.
      const [answer] = await Promise.all([
        fetchTeam(),
        listStaff({ revalidate: true }).catch(() => undefined),
      ]);
      if (round !== newest.current) return;
      setTeam(answer);
      setFetched(okFetch());
    } catch (error) {
      if (round === newest.current) setFetched(failedFetch(error));
    }
  }, []);

  useEffect(() => {
    void hydrateTeamCache().then(() => setTeam((now) => now ?? getCachedTeamFor(viewerId || undefined)));
    void reload();
    return () => {
      newest.current += 1;
    };
  }, [reload, viewerId]);

  // Somebody else may change the team meanwhile, perhaps because the viewer has just asked them to.
  useEffect(() => onCatalogStreamSignal('settings_changed', () => void reload()), [reload]);

  useRetryWhenBack(fetched.status === 'error', () => void reload());

  const unsent = useUnsentStaff();
  const sent = useRef(unsent.length);
  useEffect(() => {
    if (unsent.length < sent.current) void reload();
    sent.current = unsent.length;
  }, [unsent.length, reload]);

  const view = useMemo(() => (team ? teamFromWire(team) : null), [team]);
  const state = useLoadView(fetched, view !== null, false);
  return { view, state, reload, unsent, outlets: useOutlets() };
}

export type UnsentStaff = Extract<OutboxEntry, { kind: 'createStaff' }>;

/** People who were added without a connection and wait for the server. */
function useUnsentStaff(): readonly UnsentStaff[] {
  const queue = useSyncExternalStore(subscribe, readQueue);
  return useMemo(() => queue.filter((entry) => entry.kind === 'createStaff'), [queue]);
}

const readQueue = () => getLists().queue;
