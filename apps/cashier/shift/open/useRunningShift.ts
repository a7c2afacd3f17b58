import { useEffect, useState } from 'react';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { findRunningShift, findShiftToJoin, type RunningShift } from '../../api/shift/shifts';
import { acquireSharedOrderConnection } from '../../api/stream/stream';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { allOf } from '../../platform/allOf';

/**
 * The shift that another till has opened; undefined until somebody knows. `follows` asks again when one opens or
 * closes, which would pull a form away from under the fingers.
 */
export function useRunningShift(outletId: string, follows = false): RunningShift | null | undefined {
  const [running, setRunning] = useState<RunningShift | null>();
  useEffect(() => {
    let isShown = true;
    const find = follows ? findRunningShift : findShiftToJoin;
    const ask = () => void find(outletId).then((found) => isShown && setRunning(found));
    ask();
    const ends = follows
      ? [
          onOrderStreamSignal((where, { kind }) => {
            if (where === outletId && (kind === 'drawer_changed' || kind === 'connected')) ask();
          }),
          // Without the server nobody knows of any.
          subscribeOnlineStatus((status) => status === 'online' && ask()),
          acquireSharedOrderConnection(outletId, () => {}),
        ]
      : [];
    return () => {
      isShown = false;
      allOf(ends)();
    };
  }, [outletId, follows]);
  return running;
}
