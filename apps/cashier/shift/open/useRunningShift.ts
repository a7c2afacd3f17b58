import { useEffect, useState } from 'react';
import { findRunningShift, type RunningShift } from '../../api/shift/shifts';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';

/**
 * The shift that another till has opened; undefined until somebody knows. `follows` asks again when one opens or
 * closes, which would pull a form away from under the fingers.
 */
export function useRunningShift(outletId: string, follows = false): RunningShift | null | undefined {
  const [running, setRunning] = useState<RunningShift | null>();
  useEffect(() => {
    let isShown = true;
    const ask = () => void findRunningShift(outletId).then((found) => isShown && setRunning(found));
    ask();
    const stop = follows
      ? onOrderStreamSignal((where, { kind }) => {
          if (where === outletId && (kind === 'drawer_changed' || kind === 'connected')) ask();
        })
      : undefined;
    return () => {
      isShown = false;
      stop?.();
    };
  }, [outletId, follows]);
  return running;
}
