import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PaketLot } from '@meradin/wire/packs/packages';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { listOwnEntries } from '../api/outbox/queue/counts';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { followPackages, peekPackages, subscribePackages } from '../api/packs/packages';
import { soldName } from '../catalog/soldName';
import { useCatalog } from '../catalog/useCatalog';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { lotsLeft, takenByQueue } from './offers';
import { useUsesPackages } from './usesPackages';

const NONE: readonly OutboxEntry[] = [];
const noLots: readonly PaketLot[] = [];

/** The sessions that customers of an outlet have paid ahead, less what waits on this device. */
export function useOutletPackages(outlet: Outlet | undefined) {
  const outletId = useUsesPackages(outlet) ? outlet?.id : undefined;
  useEffect(() => (outletId ? followPackages(outletId) : undefined), [outletId]);
  const read = () => (outletId ? peekPackages(outletId) : undefined);
  const sold = useSyncExternalStore(subscribePackages, read, read)?.lots ?? noLots;
  const { knownItemsById } = useCatalog();
  const locale = langToLocale(useCurrentLang());
  const lots = useMemo(
    () =>
      sold.map((lot) => ({
        ...lot,
        package_name: soldName(lot.package_name, knownItemsById.get(lot.package_item_id), locale),
      })),
    [sold, knownItemsById, locale],
  );
  const entries = useOutboxValue(listOwnEntries, NONE);
  return useMemo(() => {
    const waiting = takenByQueue(entries);
    return {
      lots,
      lotsFor: (customerId: string | null | undefined) => lotsLeft(lots, customerId, waiting),
    };
  }, [lots, entries]);
}
