import { useState } from 'react';
import { isApiConfigured } from '../../api/http/serverAddress';
import { getSessionToken } from '../../api/http/tokens';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useScreenKey } from '../../shell/boot/screenKey';
import { useUpdateRestPoint } from '../../shell/update/restPoints';
import { gateSlots } from './gateSlots';
import { loadLastPinStaffId } from './lastPinStaff';
import type { RosterProblem } from './RosterMessage';
import { decideRosterGate } from './rosterGate';
import { offersGateForgotPin, useGateForgotPin } from './useGateForgotPin';
import { useMissingOwnPin } from './useMissingOwnPin';
import { usePinEntry } from './usePinEntry';
import { type Roster, useRoster } from './useRoster';

/** What tablet and phone have in common at the gate. */
export function usePinGate() {
  const offline = useOnlineStatus() === 'offline';
  const roster = useRoster();
  const [chosenId, choose] = useState(loadLastPinStaffId);
  const [onlyOne, ...others] = roster.staff;
  const selected =
    roster.staff.find(({ id }) => id === chosenId) ?? (others.length === 0 ? onlyOne : undefined);
  const entry = usePinEntry(selected);
  const withoutPin = useMissingOwnPin();
  const { ownerId } = useGateForgotPin();
  const handBack = gateSlots.useHandBack();
  useScreenKey('pin');
  useUpdateRestPoint('pin', entry.pin === '');

  return {
    staff: roster.staff,
    isShortened: roster.isShortened,
    loading: roster.loading,
    reload: roster.reload,
    selected,
    entry,
    /** Guests had the device: what the staff finds when it takes it back. */
    handBack,
    problem: problemOf(roster, offline, handBack !== null),
    /** They have to make a PIN before they can type it. Never here while guests may still hold the device. */
    needsFirstPin: handBack === null && selected !== undefined && selected.id === withoutPin,
    /** Null on everyone's row but the owner's own. */
    forgotPinOwnerId: offersGateForgotPin(selected?.id ?? null, ownerId) ? ownerId : null,
    choose(id: string | null) {
      choose(id);
      entry.reset();
    },
  };
}

function problemOf(
  { staff, loading, failed }: Roster,
  isOffline: boolean,
  isHandBack: boolean,
): RosterProblem | null {
  if (staff.length > 0 || loading) return null;
  const gate = decideRosterGate({
    isOffline,
    apiConfigured: isApiConfigured(),
    visibleStaffCount: staff.length,
    gateSessionAlive: getSessionToken() !== null,
    loadFailed: failed,
  });
  if (gate !== 'picker') return gate;
  if (isHandBack) return 'handBack';
  return isOffline ? 'offline' : 'empty';
}
