import { useEffect, useSyncExternalStore } from 'react';
import { getPairing, subscribePairing } from '../../api/device/pairing';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { ownNotableCount } from '../../api/outbox/queue/counts';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import {
  loadCachedOutlets,
  peekCachedOutlets,
  refreshOutletsCache,
  subscribeOutletsCache,
} from '../../api/outlet/outlets';
import { fetchMeAccess, hydrateMeAccess, useMeAccess } from '../../api/session/me';
import { useT } from '../../i18n/I18nProvider';
import { useStaffSession } from '../staffSession';

/** The outlet of this till, as far as the device knows it, and what waits there for somebody to come in. */
export function useGatePlace(): { title: string; detail: string } {
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const unsent = useOutboxValue(ownNotableCount, 0);
  const isIn = useStaffSession() !== null;
  const pairing = useSyncExternalStore(subscribePairing, getPairing);
  const outlets = useSyncExternalStore(subscribeOutletsCache, peekCachedOutlets);
  const tenants = useMeAccess()?.tenants;
  useEffect(() => {
    void loadCachedOutlets().then(refreshOutletsCache);
    void hydrateMeAccess().then(fetchMeAccess);
  }, []);
  const outlet = outlets?.find(({ id }) => id === pairing?.outletId);
  const business = tenants?.find(({ id }) => id === pairing?.tenantId)?.display_name;
  const name = outlet?.name ?? '';
  const isNamed = Boolean(business && business !== name);
  const place = isNamed ? name : (outlet?.address_line1 ?? '');
  return {
    title: isNamed ? business! : name,
    // With an account that still counts, all is sent before anybody has read this.
    detail: unsent > 0 && isOnline && !isIn ? t('gate.unsentTpl', { n: unsent }) : place,
  };
}
