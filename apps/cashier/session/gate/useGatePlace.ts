import { useEffect, useSyncExternalStore } from 'react';
import { getPairing, subscribePairing } from '../../api/device/pairing';
import {
  loadCachedOutlets,
  peekCachedOutlets,
  refreshOutletsCache,
  subscribeOutletsCache,
} from '../../api/outlet/outlets';
import { fetchMeAccess, hydrateMeAccess, useMeAccess } from '../../api/session/me';

/** The outlet of this till, as far as the device knows it. */
export function useGatePlace(): { title: string; detail: string } {
  const pairing = useSyncExternalStore(subscribePairing, getPairing, getPairing);
  const outlets = useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets, peekCachedOutlets);
  const tenants = useMeAccess()?.tenants;
  useEffect(() => {
    void loadCachedOutlets().then(refreshOutletsCache);
    void hydrateMeAccess().then(fetchMeAccess);
  }, []);
  const outlet = outlets?.find(({ id }) => id === pairing?.outletId);
  const business = tenants?.find(({ id }) => id === pairing?.tenantId)?.display_name;
  const name = outlet?.name ?? '';
  if (business && business !== name) return { title: business, detail: name };
  return { title: name, detail: outlet?.address_line1 ?? '' };
}
