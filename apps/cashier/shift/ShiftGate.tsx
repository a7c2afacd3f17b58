import { type ReactNode, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import type { DevicePairing } from '../api/device/pairing';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { isLocalShiftId } from '../api/shift/shifts';
import { followCatalog } from '../catalog/catalogStore';
import { useT } from '../i18n/I18nProvider';
import { LoadingSplash } from '../kit/LoadingSplash';
import { AppModal } from '../kit/modal/AppModal';
import { useSession } from '../session/SessionContext';
import { lockStaff } from '../session/staffSession';
import { AutoClosedShiftPanel } from './AutoClosedShiftPanel';
import { CloseShiftHost } from './close/CloseShiftHost';
import { openCloseShift } from './close/isClosingShift';
import { HandoverHost } from './handover/HandoverReportSheet';
import { answerShiftRequests, takeShiftRequests, useIsShiftNeeded } from './needShift';
import { OpenShiftOrUnsupported } from './open/OpenShiftOrUnsupported';
import { useIsReading } from './readsReports';
import { CloseSummaryHoldContext, ShiftContext } from './ShiftContext';
import { ShiftGateFrame } from './ShiftGateFrame';
import { StaleShiftPrompt } from './StaleShiftPrompt';
import {
  continueStaleShift,
  type Gate,
  getShiftGate,
  holdShiftGate,
  LOADING,
  leaveShift,
  runShiftGate,
  useShiftGate,
} from './shiftGate';
import { useToldOfJoinedShift } from './useToldOfJoinedShift';

const holding = { hold: holdShiftGate };
const lock = () => void lockStaff();
const goBack = () => answerShiftRequests(false);

/**
 * Nothing is sold without an open shift. Cashiers count the drawer when they come in; everybody else goes straight on,
 * and meets the same form before the first payment.
 */
export function ShiftGate({ children }: { children: ReactNode }) {
  const pairing = useTillPairing();
  const { state, shift } = useRunningGate(pairing);
  const standsAtDrawer = useSession().session.roleKey === 'cashier';
  const isReading = useIsReading(state === 'active');
  useToldOfJoinedShift(shift);
  // A till that stands here all night sells by today's prices in the morning, connected or not.
  useEffect(followCatalog, []);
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
      {state === 'active' || !standsAtDrawer || isReading ? (
        <ShiftContext value={value}>
          {children}
          <BeforePayment pairing={pairing} />
        </ShiftContext>
      ) : (
        <Closed pairing={pairing} onLock={lock} />
      )}
      <CloseShiftHost shift={shift} />
      <HandoverHost />
    </CloseSummaryHoldContext>
  );
}

function useRunningGate(pairing: DevicePairing | null): Gate {
  const gate = useShiftGate();
  const [isKnown, setKnown] = useState(false);
  // Before the first drawing, so that a till that knows its shift shows nothing else first.
  useLayoutEffect(() => {
    const stop = runShiftGate(pairing);
    setKnown(getShiftGate().state !== 'loading');
    return stop;
  }, [pairing]);
  // A till that a store brings is painted only after all its effects have run; one that comes from here, before them.
  useEffect(() => {
    if (gate.state !== 'loading') setKnown(true);
  }, [gate.state]);
  return isKnown ? gate : LOADING;
}

/** Lies over the till as soon as somebody without a shift is about to take money. */
function BeforePayment({ pairing }: { pairing: DevicePairing | null }) {
  const t = useT();
  const isNeeded = useIsShiftNeeded();
  const isOpen = useShiftGate().state === 'active';
  useEffect(takeShiftRequests, []);
  useEffect(() => {
    if (isNeeded && isOpen) answerShiftRequests(true);
  }, [isNeeded, isOpen]);
  return (
    <AppModal visible={isNeeded && !isOpen} label={t('openShift.title')} onRequestClose={goBack}>
      <Closed pairing={pairing} onLock={lock} onBack={goBack} />
    </AppModal>
  );
}

/** What stands in the place of the till. */
function Closed(props: { pairing: DevicePairing | null; onLock: () => void; onBack?: () => void }) {
  const t = useT();
  const { pairing, onLock } = props;
  const { session } = useSession();
  const { state, shift } = useShiftGate();
  if (state === 'loading' || !pairing) return <LoadingSplash label={t('shiftGate.loading')} />;
  return (
    <ShiftGateFrame staffName={session.staffName} onLock={onLock} onBack={props.onBack}>
      {state === 'autoClosed' && <AutoClosedShiftPanel onOpenNewShift={leaveShift} />}
      {state === 'stale' && shift && (
        <StaleShiftPrompt shift={shift} onContinue={continueStaleShift} onClose={openCloseShift} />
      )}
      {state === 'open' && <OpenShiftOrUnsupported pairing={pairing} session={session} onLock={onLock} />}
    </ShiftGateFrame>
  );
}
