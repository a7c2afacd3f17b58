import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { getCachedCustomerById } from '../../api/customers/customersCache';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { salesOf, soldMemberships } from './soldMemberships';

/** The server's list with what waits on this device behind it. */
export function knownMemberships(
  cached: readonly MembershipRow[],
  entries: readonly OutboxEntry[],
  { outletId, items }: { outletId: string; items: ReadonlyMap<string, CatalogItem> },
): readonly MembershipRow[] {
  const nameOf = (id: string) => getCachedCustomerById(id)?.name ?? '';
  const sold = salesOf(entries, outletId).flatMap((sale) =>
    soldMemberships(sale, (id) => items.get(id), nameOf),
  );
  if (sold.length === 0) return cached;
  // One that was answered late may stand in both for a moment.
  const ids = new Set(cached.map(({ id }) => id));
  return [...cached, ...sold.filter(({ id }) => !ids.has(id))];
}
