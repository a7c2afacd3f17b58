import { useEffect } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { ownNotableCount } from '../../api/outbox/queue/counts';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { loadCachedOutlets, refreshOutletsCache } from '../../api/outlet/outlets';
import { useOutlets, useTillPairing } from '../../api/outlet/useTillOutlet';
import { useTillTenant } from '../../api/outlet/useTillTenant';
import { fetchMeAccess, hydrateMeAccess } from '../../api/session/me';
import { useT } from '../../i18n/I18nProvider';
import { useStaffSession } from '../staffSession';

/** The outlet of this till, as far as the device knows it, and what waits there for somebody to come in. */
export function useGatePlace(): { title: string; detail: string } {
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const unsent = useOutboxValue(ownNotableCount, 0);
  const isIn = useStaffSession() !== null;
  const outletId = useTillPairing()?.outletId;
  const outlet = useOutlets().find(({ id }) => id === outletId);
  const business = useTillTenant()?.display_name;
  useEffect(() => {
    void loadCachedOutlets().then(refreshOutletsCache);
    void hydrateMeAccess().then(fetchMeAccess);
  }, []);
  const name = outlet?.name ?? '';
  const isNamed = Boolean(business && business !== name);
  const place = isNamed ? name : (outlet?.address_line1 ?? '');
  return {
    title: isNamed ? business! : name,
    // With an account that still counts, all is sent before anybody has read this.
    detail: unsent > 0 && isOnline && !isIn ? t('gate.unsentTpl', { n: unsent }) : place,
  };
}
