import { useEffect } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { fetchXReport, getCachedXReport } from '../../api/shift/shiftReports';
import { isLocalShiftId, type Shift } from '../../api/shift/shifts';
import { useSession } from '../../session/SessionContext';
import { CloseShiftSheet } from './CloseShiftSheet';
import { endCloseShift, useClosingShift } from './isClosingShift';
import { RefusedClosePrompt } from './RefusedClosePrompt';

/** Where `openCloseShift` shows its sheet: above the till, and above the question about an old shift. */
export function CloseShiftHost({ shift }: { shift: Shift | null }) {
  const { staffId, staffName } = useSession().session;
  const asked = useClosingShift();
  const closing = asked === 'running' ? shift : asked;
  useReportAtHand(shift);
  // Whoever comes in next has not asked for it, nor has the next shift.
  useEffect(() => endCloseShift, []);
  const isOver = asked === 'running' && !shift;
  useEffect(() => {
    if (isOver) endCloseShift();
  }, [isOver]);
  return closing ? (
    <CloseShiftSheet shift={closing} closer={{ staffId, staffName }} />
  ) : (
    <RefusedClosePrompt />
  );
}

/** The drawer can be counted without a connection once the till has read one report of the shift. */
function useReportAtHand(shift: Shift | null): void {
  const isOnline = useOnlineStatus() === 'online';
  const shiftId = shift?.id;
  useEffect(() => {
    if (!shiftId) return;
    getCachedXReport(shiftId)
      .then((known) => (known || isLocalShiftId(shiftId) || !isOnline ? undefined : fetchXReport(shiftId)))
      .catch(() => undefined);
  }, [shiftId, isOnline]);
}
