import { useEffect } from 'react';
import { AppModal } from '../kit/modal/AppModal';
import { holdGuestModals } from '../kit/modal/guestScreenHolds';
import { useStore } from '../platform/createStore';
import { holdIdleLock } from '../session/idleHolds';
import { holdUpdate } from '../shell/update/restPoints';
import { holdShiftGate } from '../shift/shiftGate';
import { tableRun } from './run';

/** Covers everything of the till while guests at a table have the device. */
export function TableMode() {
  const isRunning = useStore(tableRun, (run) => run !== null);
  return isRunning ? <GuestScreen /> : null;
}

function GuestScreen() {
  useEffect(() => {
    const ends = [holdGuestModals(), holdIdleLock(), holdUpdate(), holdShiftGate()];
    return () => {
      for (const end of ends) end();
    };
  }, []);
  return <AppModal visible guestScreen />;
}
