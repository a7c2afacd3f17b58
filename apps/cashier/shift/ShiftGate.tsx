import { type ReactNode, useEffect, useMemo, useSyncExternalStore } from 'react';
import { getPairing, subscribePairing } from '../api/device/pairing';
import { isLocalShiftId } from '../api/shifts';
import { useT } from '../i18n/I18nProvider';
import { LoadingSplash } from '../kit/LoadingSplash';
import { OpenShiftOrUnsupported } from './OpenShiftOrUnsupported';
import { CloseSummaryHoldContext, ShiftContext } from './ShiftContext';
import { holdShiftGate, leaveShift, runShiftGate, useShiftGate } from './shiftGate';

const holding = { hold: holdShiftGate };

/** Nothing is sold without an open shift: lets the till through once this device has one. */
export function ShiftGate({ children }: { children: ReactNode }) {
  const t = useT();
  const pairing = useSyncExternalStore(subscribePairing, getPairing, getPairing);
  useEffect(() => runShiftGate(pairing), [pairing]);
  const { state, shift } = useShiftGate();
  const value = useMemo(
    () => ({
      shift,
      shiftPendingSync: shift !== null && isLocalShiftId(shift.id),
      closeAndExit: leaveShift,
    }),
    [shift],
  );

  if (state === 'loading') return <LoadingSplash label={t('shiftGate.loading')} />;
  if (state === 'open' && pairing) return <OpenShiftOrUnsupported pairing={pairing} />;
  return (
    <CloseSummaryHoldContext.Provider value={holding}>
      <ShiftContext.Provider value={value}>{children}</ShiftContext.Provider>
    </CloseSummaryHoldContext.Provider>
  );
}
