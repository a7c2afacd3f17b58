import { useEffect, useState } from 'react';
import { findRunningShift, type RunningShift } from '../../api/shift/shifts';

/** The shift that another till has opened; undefined until somebody knows. */
export function useRunningShift(outletId: string): RunningShift | null | undefined {
  const [running, setRunning] = useState<RunningShift | null>();
  useEffect(() => {
    let isShown = true;
    void findRunningShift(outletId).then((found) => isShown && setRunning(found));
    return () => {
      isShown = false;
    };
  }, [outletId]);
  return running;
}
