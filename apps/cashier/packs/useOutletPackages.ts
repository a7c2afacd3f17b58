/*
 * Gives the screens an outlet's packages as they stand right now on this device. Lots come from
 * the shared package store, get their status and name worked out again for today and the chosen
 * language, and lotsFor then takes off the sessions that wait in the outbox. Both steps are
 * memoized, so the result stays the same object until one of their inputs changes.
 */
import { hasLapsed } from '@meradin/domain/packs/goodHere';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PaketLot } from '@meradin/wire/packs/packages';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { clockNow } from '../api/http/serverClock';
import { listOwnEntries } from '../api/outbox/queue/counts';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { followPackages, peekPackages, subscribePackages } from '../api/packs/packages';
import { soldName } from '../catalog/soldName';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import { lotsLeft, takenByQueue } from './offers';
import { lastDayOf, outletDay } from './packageDay';
import { useUsesPackages } from './usesPackages';

const NONE: readonly OutboxEntry[] = [];
/**
 * One array for all renders; a new one each time would make the memo below run again and again.
 */
const noLots: readonly PaketLot[] = [];
const isHeld = ({ status }: PaketLot) => status === 'active' || status === 'expired';

/** The sessions that customers of an outlet have paid ahead, less what waits on this device. */
export function useOutletPackages(outlet: Outlet | undefined) {
  // Undefined while the outlet doesn't use packages, which turns off both following and reading.
  const outletId = useUsesPackages(outlet) ? outlet?.id : undefined;
  useEffect(() => (outletId ? followPackages(outletId) : undefined), [outletId]);
  const read = () => (outletId ? peekPackages(outletId) : undefined);
  const sold = useSyncExternalStore(subscribePackages, read)?.lots ?? noLots;
  const { knownItemsById } = useCatalog();
  const locale = useLocale();
  // A plain string, so the lots are worked out again when the day changes and not with every tick
  // of the clock.
  const today = outletDay(clockNow());
  // Only active and expired lots are judged anew, in both directions; any other status stays.
  const lots = useMemo(
    () =>
      sold.map((lot) => ({
        ...lot,
        // Its last day may be over here and not where it was sold, or has ended since the server was asked.
        status: isHeld(lot) ? (hasLapsed(lastDayOf(lot), today) ? 'expired' : 'active') : lot.status,
        package_name: soldName(lot.package_name, knownItemsById.get(lot.package_item_id), locale),
      })),
    [sold, knownItemsById, locale, today],
  );
  const entries = useOutboxValue(listOwnEntries, NONE);
  return useMemo(() => {
    // Counted once for all customers, then shared by each call of lotsFor.
    const waiting = takenByQueue(entries);
    return {
      lots,
      lotsFor: (customerId: string | null | undefined) => lotsLeft(lots, customerId, waiting),
    };
  }, [lots, entries]);
}
