import { type ReactNode, useLayoutEffect, useMemo, useSyncExternalStore } from 'react';
import { type DevicePairing, getPairing, subscribePairing } from '../api/device/pairing';
import { isLocalShiftId } from '../api/shift/shifts';
import { useT } from '../i18n/I18nProvider';
import { LoadingSplash } from '../kit/LoadingSplash';
import { useSession } from '../session/SessionContext';
import { lockStaff } from '../session/staffSession';
import { AutoClosedShiftPanel } from './AutoClosedShiftPanel';
import { CloseShiftHost } from './close/CloseShiftHost';
import { openCloseShift } from './close/isClosingShift';
import { HandoverHost } from './handover/HandoverReportSheet';
import { OpenShiftOrUnsupported } from './OpenShiftOrUnsupported';
import { CloseSummaryHoldContext, ShiftContext } from './ShiftContext';
import { ShiftGateFrame } from './ShiftGateFrame';
import { StaleShiftPrompt } from './StaleShiftPrompt';
import { continueStaleShift, holdShiftGate, leaveShift, runShiftGate, useShiftGate } from './shiftGate';
import { useToldOfJoinedShift } from './useToldOfJoinedShift';

const holding = { hold: holdShiftGate };
const lock = () => void lockStaff();

/** Nothing is sold without an open shift: lets the till through once this device has one. */
export function ShiftGate({ children }: { children: ReactNode }) {
  const pairing = useSyncExternalStore(subscribePairing, getPairing, getPairing);
  // Before the first drawing, so that a till that knows its shift shows nothing else first.
  useLayoutEffect(() => runShiftGate(pairing), [pairing]);
  const { state, shift } = useShiftGate();
  useToldOfJoinedShift(shift);
  const value = useMemo(
    () => ({
      shift,
      shiftPendingSync: shift !== null && isLocalShiftId(shift.id),
      closeAndExit: leaveShift,
    }),
    [shift],
  );
  return (
    <CloseSummaryHoldContext value={holding}>
      {state === 'active' ? (
        <ShiftContext value={value}>{children}</ShiftContext>
      ) : (
        <Closed pairing={pairing} />
      )}
      <CloseShiftHost shift={shift} />
      <HandoverHost />
    </CloseSummaryHoldContext>
  );
}

/** What stands in the place of the till. */
function Closed({ pairing }: { pairing: DevicePairing | null }) {
  const t = useT();
  const { session } = useSession();
  const { state, shift } = useShiftGate();
  if (state === 'loading' || !pairing) return <LoadingSplash label={t('shiftGate.loading')} />;
  return (
    <ShiftGateFrame staffName={session.staffName} onLock={lock}>
      {state === 'autoClosed' && <AutoClosedShiftPanel onOpenNewShift={leaveShift} />}
      {state === 'stale' && shift && (
        <StaleShiftPrompt shift={shift} onContinue={continueStaleShift} onClose={openCloseShift} />
      )}
      {state === 'open' && <OpenShiftOrUnsupported pairing={pairing} session={session} onLock={lock} />}
    </ShiftGateFrame>
  );
}
