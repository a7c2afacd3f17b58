import { useEffect } from 'react';
import { createStore, useStore } from '../platform/createStore';
import { openView, useCurrentView } from '../shell/currentView';

/** Somebody at the closed gate wants to know something, and sells nothing: the till shows them its reports alone. */
const reads = createStore(false);
export const useReadsReports = () => useStore(reads);

export function readReports(): void {
  openView('laporan');
  reads.set(true);
}

/** Whoever goes on to the selling view stands at the gate again. */
export function useIsReading(isShiftOpen: boolean): boolean {
  const isElsewhere = useCurrentView() !== 'kasir';
  const isReading = useReadsReports() && isElsewhere && !isShiftOpen;
  useEffect(() => {
    if (!isReading) reads.set(false);
  }, [isReading]);
  return isReading;
}
