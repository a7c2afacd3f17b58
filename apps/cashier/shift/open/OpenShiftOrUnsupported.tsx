import { asVertical } from '@meradin/domain/outlet/vertical';
import { StyleSheet, useWindowDimensions } from 'react-native';
import type { DevicePairing } from '../../api/device/pairing';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import type { RunningShift } from '../../api/shift/shifts';
import { Spinner } from '../../kit/motion/Spinner';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import type { StaffPinSession } from '../../session/types';
import { TabletUpdateRow } from '../../shell/update/UpdateBanner';
import { useCashCountBlind } from '../cashCount';
import { closeEarlierShift } from '../close/isClosingShift';
import { useOutletCashMode } from '../outletCashMode';
import { useExpectedCash } from '../running/useExpectedCash';
import { useMayClose } from '../useMayClose';
import { FloatQuestion } from './FloatQuestion';
import { OpenShiftCard } from './OpenShiftCard';
import { OpenShiftPhone } from './OpenShiftPhone';
import { openShiftCardLayout } from './openingFloat';
import { RunningShiftForm } from './RunningShiftForm';
import { UnsupportedOutlet } from './UnsupportedOutlet';
import { useOpenShift } from './useOpenShift';
import { usePriorShift } from './usePriorShift';
import { useRunningShift } from './useRunningShift';

interface OpenShiftProps {
  pairing: DevicePairing;
  session: StaffPinSession;
  onLock: () => void;
}

export function OpenShiftOrUnsupported(props: OpenShiftProps) {
  const outlet = useOutlets().find(({ id }) => id === props.pairing.outletId);
  // A newer server may know more kinds of business than this till can serve.
  const isServed = !outlet || asVertical(outlet.vertical) !== undefined;
  return isServed ? <OpenShiftSheet {...props} /> : <UnsupportedOutlet onSignOut={props.onLock} />;
}

/** Nobody counts a drawer, only to learn that another till has done so already. */
function OpenShiftSheet(props: OpenShiftProps) {
  const running = useRunningShift(props.pairing.outletId);
  return running === undefined ? (
    <Spinner style={styles.middle} />
  ) : (
    <OpenShiftForms {...props} running={running} />
  );
}

function OpenShiftForms({
  pairing: { outletId, deviceId },
  session,
  onLock,
  running: found,
}: OpenShiftProps & { running: RunningShift | null }) {
  const { columns } = openShiftCardLayout(useWindowDimensions().width);
  const isPhone = useIsPhone();
  const cashMode = useOutletCashMode(outletId);
  const prior = usePriorShift(outletId);
  const isOffline = useOnlineStatus() === 'offline';
  const { running, ...form } = useOpenShift({
    outletId,
    deviceId,
    session,
    cashMode,
    prior,
    running: found,
    onPickStaff: onLock,
  });
  const mayClose = useMayClose();
  const isBlind = useCashCountBlind(outletId);
  const expectedCash = useExpectedCash(outletId, running?.shiftId, isBlind);
  // Somebody may close it while the offer to join it stands here.
  const isClosed = running != null && running.shiftId === prior?.shift_id;
  // Whoever took the shift over has counted what lies here, too.
  const isCounted = running?.countedDeviceIds?.includes(deviceId) ?? false;
  if (running !== undefined && !isClosed) {
    return (
      <RunningShiftForm
        // Where all pay cash, what was sold is what should lie in the drawer.
        running={isBlind && running ? { ...running, salesTotal: null } : running}
        expectedCash={expectedCash}
        busy={form.busy}
        error={form.error}
        ownFloat={isCounted ? 0 : form.ownFloat}
        onJoin={form.join}
        onTakeOver={(counted) => form.takeOver(counted, expectedCash)}
        onBack={form.startOver}
        hasDrawers={cashMode === 'counted' && !isCounted}
        hadMoreDrawers={prior?.had_more_drawers}
      />
    );
  }
  const countLast = () =>
    closeEarlierShift({
      id: prior!.shift_id,
      outlet_id: outletId,
      device_id: deviceId,
      cashier_user_id: session.staffId,
      opening_float: prior!.opening_float,
      opened_at: prior!.closed_at,
    });
  const shown = {
    opener: session.staffName,
    prior,
    cashMode,
    busy: form.busy !== null,
    error: form.error,
    onOpen: form.submitOpen,
    onCountLast: prior?.awaits_count && mayClose && !isOffline ? countLast : undefined,
    onShare: isOffline && (prior?.device_count ?? 1) > 1 ? form.joinUnheard : undefined,
  };
  const question = <FloatQuestion asked={form.asked} onAnswer={form.answer} />;
  if (isPhone) {
    return (
      <>
        <OpenShiftPhone {...shown} />
        {question}
      </>
    );
  }
  return (
    <>
      {question}
      <TabletUpdateRow />
      <OpenShiftCard {...shown} columns={columns} />
    </>
  );
}

const styles = StyleSheet.create({ middle: { margin: 'auto' } });
