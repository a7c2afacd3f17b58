import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { useCallback, useEffect, useRef, useState } from 'react';
import { getPairing } from '../../api/device/pairing';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import {
  getCachedStaff,
  hydrateStaffCache,
  isTransientStaffError,
  listStaff,
  type StaffMember,
  staffCachedAt,
  useCachedStaff,
} from '../../api/team/staff';
import { allOf } from '../../platform/allOf';
import { lifecycle } from '../../platform/lifecycle';
import { tickSetInterval } from '../../platform/tickSource';
import { listCachedStaff } from '../pinCache';
import { projectCachedStaff, projectServerStaff, type RosterStaff } from './rosterStaff';

const FIRST_RETRY_MS = 2_000;
const LAST_RETRY_MS = 15_000;
/** A till may stand here for days: somebody is added elsewhere meanwhile, and a list of yesterday counts for nothing. */
const ASK_AGAIN_MS = 15 * 60_000;

/** What follows a failed load. Only what may pass by itself is tried again. */
export function rosterRetryStep(attempt: number, kind: string): { attempt: number; delayMs: number | null } {
  if (kind !== 'transient') return { attempt: 0, delayMs: null };
  return { attempt: attempt + 1, delayMs: Math.min(LAST_RETRY_MS, FIRST_RETRY_MS * 2 ** attempt) };
}

export interface Roster {
  staff: RosterStaff[];
  /** Without the server some can't come in, and aren't listed. */
  isShortened: boolean;
  /** Until the first answer, when nothing is known yet. */
  loading: boolean;
  /** "refused" won't get better by itself. */
  failed: 'transient' | 'refused' | null;
  reload: () => void;
}

/** Everyone who may open the till: from the server, and without it those whose PIN the device can check. */
export function useRoster(): Roster {
  const offline = useOnlineStatus() === 'offline';
  const members = useCachedStaff();
  const [known, setKnown] = useState<RosterStaff[] | null>(null);
  const [outcome, setOutcome] = useState<'none' | 'loaded' | 'transient' | 'refused'>('none');
  const [round, setRound] = useState(0);
  const reload = useCallback(() => setRound((now) => now + 1), []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    let isGone = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    async function load(attempt: number) {
      try {
        await listStaff({ revalidate: true });
        if (!isGone) setOutcome('loaded');
      } catch (error) {
        if (isGone) return;
        const kind = isTransientStaffError(error) ? 'transient' : 'refused';
        setOutcome(kind);
        const next = rosterRetryStep(attempt, kind);
        if (next.delayMs !== null) timer = setTimeout(() => void load(next.attempt), next.delayMs);
      }
    }
    void hydrateStaffCache();
    void listCachedStaff().then((staff) => !isGone && setKnown(staff.map(projectCachedStaff)));
    if (!offline) {
      if (!getCachedStaff()) setOutcome('none');
      void load(0);
    }
    return () => {
      isGone = true;
      clearTimeout(timer);
    };
  }, [offline, round]);

  useEffect(
    () => allOf([tickSetInterval(reload, ASK_AGAIN_MS).end, lifecycle.onForeground(reload)]),
    [reload],
  );

  /** Neither timers nor the way to the foreground tell that a computer has slept over a closed day. */
  const isOld = !members && staffCachedAt() !== undefined;
  const isAsked = !offline && (outcome === 'none' || outcome === 'loaded');
  useEffect(() => {
    if (isOld && outcome === 'loaded') reload();
  }, [isOld, outcome, reload]);
  // Until the answer comes, nobody's name goes from under their finger.
  const latest = useRef(members);
  latest.current = members ?? (isOld && isAsked ? latest.current : undefined);

  const here = getPairing()?.outletId ?? '';
  const worksHere = ({ archivedAt, outletIds }: StaffMember) => !archivedAt && isForOutlet(outletIds, here);
  const listed = latest.current?.filter(worksHere).map(projectServerStaff);
  // Without the server, only a PIN that this device knows opens anything.
  const staff = offline ? (known ?? []) : (listed ?? known ?? []);
  const loading = known === null || (!offline && !listed && outcome === 'none');
  const isShortened = offline && staff.length < (listed?.length ?? 0);
  const failed = outcome === 'transient' || outcome === 'refused' ? outcome : null;
  return { staff, isShortened, loading, failed, reload };
}
