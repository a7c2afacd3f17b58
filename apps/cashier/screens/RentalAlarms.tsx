/*
 * Keeps the rental alarms going whichever view is open, and registers at load what the rentals add
 * to other parts. The host is drawn only where the outlet rents something, and is told whether the
 * list of units is in sight and whether a payment is under way. A missed record and an opened
 * device alarm both lead to the view 'meja'.
 */
import { useEffect, useSyncExternalStore } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { peekCachedRentalConfig, subscribeRentalConfigCache } from '../api/rental/rentalConfig';
import { addMemberCard } from '../customers/book/memberCards';
import { useHasOnePane } from '../kit/phone/useHasOnePane';
import { deviceAlarms } from '../platform/deviceAlarms';
import { AlarmHost } from '../rental/alarm/AlarmHost';
import { rentsAt } from '../rental/alarm/bell';
import { tellOfRentals } from '../rental/bill/tellOfRentals';
import { PrepaidCard } from '../rental/prepaid/PrepaidCard';
import { useRefusedRentals } from '../rental/session/refusedWrites';
import { useOwnersAnswers } from '../rental/unit/ownersAnswers';
import { leadToUnitPage } from '../rental/unit/unitPage';
import { useRentalConfig } from '../rental/useRentalConfig';
import { openView, useCurrentView } from '../shell/currentView';
import { rentalSlots } from '../sync/recordMissed';
import { useIsUnderWay } from '../till/order/actions';
import { useShownSale } from '../till/pay/lastSale';
import { useBillRoads } from './useBillRoads';

// This and the two registrations below run once as the module loads, so they don't depend on the
// alarms being mounted.
tellOfRentals();
addMemberCard(PrepaidCard);
rentalSlots.recordMissed = (tableId) => {
  leadToUnitPage(tableId, 'missed');
  openView('meja');
};

/** Whether something is rented by the hour where this till stands. */
export function useRents(): boolean {
  const outletId = useTillPairing()?.outletId;
  // The snapshot is a plain boolean, so a renewed config that gives the same answer draws nothing
  // anew.
  return useSyncExternalStore(subscribeRentalConfigCache, () => rentsAt(peekCachedRentalConfig(), outletId));
}

/** Time that is up, whichever view is open. */
export function RentalAlarms() {
  const outletId = useTillPairing()?.outletId;
  // The result isn't used here: whether the alarms show is read from the cache by `useRents`.
  useRentalConfig();
  return useRents() && outletId ? <Alarms outletId={outletId} /> : null;
}

/**
 * A component of its own, because hooks can't be called under a condition: this way they run only
 * where something is rented.
 */
function Alarms({ outletId }: { outletId: string }) {
  const hasOnePane = useHasOnePane();
  useOwnersAnswers(outletId);
  useRefusedRentals();
  // From a notification straight to the units.
  useEffect(() => deviceAlarms.onOpened(() => openView('meja')), []);
  const view = useCurrentView();
  const isListInSight = view === 'meja' && !hasOnePane;
  // From the press that leads to the payment until the next order begins.
  const isUnderWay = useIsUnderWay();
  // Both signs count only on 'kasir'. A sale that is still shown while the cashier looks at 'meja'
  // is no payment under way.
  const isPaying = (useShownSale() !== null || isUnderWay) && view === 'kasir';
  return (
    <AlarmHost outletId={outletId} roads={useBillRoads()} isListInSight={isListInSight} isPaying={isPaying} />
  );
}
