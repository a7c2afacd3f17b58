/*
 * Gives the membership lines of the current cart their days and member numbers, and stores them in
 * the cart. It reads cart and catalogue, waits for the cached memberships, lets prepareMemberLines
 * work on that snapshot, and then merges the result by line id. Without an outlet, check-in, a
 * membership line or cached rows, the cart stays as it was.
 */
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { getPairing } from '../../api/device/pairing';
import { clockNow } from '../../api/http/serverClock';
import { nextTillMemberNo } from '../../api/membership/memberNos';
import { peekMemberSettings } from '../../api/membership/memberSettings';
import { loadCachedMemberships } from '../../api/membership/memberships';
import { getLists } from '../../api/outbox/queue/lists';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { changeCart, getCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { knownMemberships } from '../members/knownMemberships';
import { planOfLine, prepareMemberLines } from './memberLines';

/** Writes onto each membership in the cart what its receipt will say. */
export async function prepareMembers(): Promise<void> {
  const outlet = getTillOutlet();
  const cart = getCart();
  const items = getCatalog().knownItemsById;
  if (!outlet || !checkinNavShown(outlet) || !cart.order.some((line) => planOfLine(line, items))) return;
  const cached = await loadCachedMemberships(outlet.id);
  // A till that knows nobody's days promises none: the server says them.
  if (!cached) return;
  const rows = knownMemberships(cached.rows, getLists().queue, { outletId: outlet.id, items });
  const [tenantId, deviceId] = [getActiveTenant(), getPairing()?.deviceId];
  const prefix = peekMemberSettings(outlet.id)?.member_no_prefix ?? 'M';
  const prepared = await prepareMemberLines(cart, {
    items,
    saleDate: businessToday(clockNow(), outletClock(outlet)),
    // A line with nobody named gets no rows, so its days are worked out as if nothing came before.
    rowsFor: (id) => (id ? rows.filter(({ customer_id }) => customer_id === id) : []),
    // Without a tenant or a paired device the number stays null, and newMembersOf then passes that
    // line over.
    nextNumber: async () =>
      tenantId && deviceId ? await nextTillMemberNo({ tenantId, deviceId }, prefix) : null,
  });
  // The cart may have changed during the awaits, so this maps over the lines as they are now:
  // added ones stay, removed ones don't come back.
  changeCart((now) => ({
    ...now,
    order: now.order.map((line) => {
      const member = prepared.get(line.id);
      return member ? { ...line, member } : line;
    }),
  }));
}
