/*
 * Keeps the till's stored memberships ready for the door. At the start it registers readMembers as
 * a preload for outlets with check-in, and subscribes to taken writes so that memberships sold
 * here go into the cache. Both paths end in the same membership store, one by a refresh and one by
 * the sale itself.
 */
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { getCachedCustomerById } from '../api/customers/customersCache';
import { getPairing } from '../api/device/pairing';
import { ensureMemberNoBlock } from '../api/membership/memberNos';
import { refreshMemberSettings } from '../api/membership/memberSettings';
import { cacheSoldMemberships, refreshMemberships } from '../api/membership/memberships';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { preloadWhere } from '../api/preload';
import { getActiveTenant } from '../api/storage/activeTenant';
import { subscribeTakenWrites } from '../api/write/takenWrites';
import { getCatalog } from '../catalog/useCatalog';
import { salesOf, soldMemberships } from './members/soldMemberships';

/** Once, when the program starts. */
export function startMembers(): void {
  preloadWhere(checkinNavShown, readMembers);
  // Who renews at the counter is let in at the door a moment later.
  subscribeTakenWrites((write) => {
    // Outlet and catalogue are read anew for each write, so a later change of either counts
    // without subscribing again.
    const outlet = getTillOutlet();
    if (!outlet || !checkinNavShown(outlet)) return;
    const { knownItemsById } = getCatalog();
    // A customer who is not in the cache gets an empty name, and the membership is stored all the
    // same.
    const nameOf = (id: string) => getCachedCustomerById(id)?.name ?? '';
    const sold = salesOf([write], outlet.id).flatMap((sale) =>
      soldMemberships(sale, (id) => knownItemsById.get(id), nameOf),
    );
    if (sold.length > 0) void cacheSoldMemberships(outlet.id, sold);
  });
}

/** So that the door opens without a connection, and new members get their numbers. */
async function readMembers(outletId: string): Promise<void> {
  const [tenantId, deviceId] = [getActiveTenant(), getPairing()?.deviceId];
  // The three run side by side. Without a tenant or a paired device the last entry is just a falsy
  // value, which Promise.all lets through.
  await Promise.all([
    refreshMemberships(outletId),
    refreshMemberSettings(outletId),
    tenantId && deviceId && ensureMemberNoBlock({ tenantId, deviceId }),
  ]);
}
