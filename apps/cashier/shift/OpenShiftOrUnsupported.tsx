import { useSyncExternalStore } from 'react';
import { useWindowDimensions } from 'react-native';
import type { DevicePairing } from '../api/device/pairing';
import { peekCachedOutlets, subscribeOutletsCache } from '../api/outlets';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useSession } from '../session/SessionContext';
import { lockStaff } from '../session/staffSession';
import { UnsupportedOutletScreen } from '../shell/UnsupportedOutletScreen';
import { GateFrame } from './GateFrame';
import { OpenShiftCard } from './OpenShiftCard';
import { OpenShiftPhone } from './OpenShiftPhone';
import { openShiftCardLayout } from './openingFloat';
import { useOutletCashMode } from './outletCashMode';
import { useOpenShift } from './useOpenShift';
import { usePriorShift } from './usePriorShift';

const lock = () => void lockStaff();

/** The kinds of business that a till can serve; a newer server may know more. */
const SERVED = ['fnb', 'retail', 'service'];

export function OpenShiftOrUnsupported({ pairing }: { pairing: DevicePairing }) {
  const outlets = useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets, peekCachedOutlets);
  const outlet = outlets?.find(({ id }) => id === pairing.outletId);
  if (outlet && !SERVED.includes(outlet.vertical)) return <UnsupportedOutletScreen onSignOut={lock} />;
  return <OpenShiftSheet outletId={pairing.outletId} deviceId={pairing.deviceId} />;
}

function OpenShiftSheet({ outletId, deviceId }: { outletId: string; deviceId: string }) {
  const { session } = useSession();
  const { columns } = openShiftCardLayout(useWindowDimensions().width);
  const isPhone = useIsPhone();
  const cashMode = useOutletCashMode(outletId);
  const prior = usePriorShift(outletId);
  const form = useOpenShift({
    outletId,
    deviceId,
    session,
    cashMode,
    priorShiftId: prior?.shift_id,
    onPickStaff: lock,
  });
  const shown = { prior, cashMode, busy: form.busy, error: form.error, onOpen: form.submitOpen };
  return (
    <GateFrame staffName={session.staffName} onLock={lock} isPhone={isPhone}>
      {isPhone ? <OpenShiftPhone {...shown} /> : <OpenShiftCard {...shown} columns={columns} />}
    </GateFrame>
  );
}
