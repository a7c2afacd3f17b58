import { useEffect } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { deviceAlarms } from '../platform/deviceAlarms';
import { AlarmHost } from '../rental/alarm/AlarmHost';
import { rentsAt } from '../rental/alarm/bell';
import { tellShiftOfRentals } from '../rental/bill/rentedTimeAtClose';
import { useRentalConfig } from '../rental/useRentalConfig';
import { openView, useCurrentView } from '../shell/currentView';
import { useBillRoads } from './useBillRoads';

tellShiftOfRentals();

/** Time that is up, whichever view is open. */
export function RentalAlarms() {
  const outletId = useTillPairing()?.outletId;
  const { config } = useRentalConfig();
  return outletId && rentsAt(config, outletId) ? <Alarms outletId={outletId} /> : null;
}

function Alarms({ outletId }: { outletId: string }) {
  const isPhone = useIsPhone();
  // From a notification straight to the units.
  useEffect(() => deviceAlarms.onOpened(() => openView('meja')), []);
  const isListInSight = useCurrentView() === 'meja' && !isPhone;
  return <AlarmHost outletId={outletId} roads={useBillRoads()} isListInSight={isListInSight} />;
}
