/*
 * Joins the server's memberships of an outlet with the sales and check-ins queued on this device,
 * and keeps the result up to date for the screens that use it. The cache and the queue feed the
 * memoized rows, which are grouped by customer; waiting visits are added only when one person is
 * looked up. A change in any source passes through these memos to a new result object.
 */
import { type OutletClock, outletClock } from '@meradin/domain/schedule/businessDay';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import {
  followMemberships,
  peekMemberships,
  refreshMemberships,
  subscribeMemberships,
} from '../../api/membership/memberships';
import { liveCustomerId } from '../../api/outbox/ids/customerIds';
import { listOwnEntries } from '../../api/outbox/queue/counts';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { soldName } from '../../catalog/soldName';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';
import { knownMemberships } from './knownMemberships';
import { type PendingCheckin, pendingCheckinsOf, withPending } from './pendingCheckins';
import { useMemberSettings } from './useMemberSettings';

const NONE: readonly OutboxEntry[] = [];

export interface OutletMembers {
  /** Of everybody whom the till knows, with what waits on this device laid over them. */
  rows: readonly MembershipRow[];
  /**
   * Use this one to judge a visit: rows includes waiting sales, but its visits_used doesn't count
   * the waiting check-ins.
   */
  rowsFor: (customerId: string | null | undefined) => readonly MembershipRow[];
  pending: readonly PendingCheckin[];
  clock: OutletClock;
  refresh: () => void;
}

const noRows: readonly MembershipRow[] = [];

/** The members of an outlet, by the server and by what this till has done since. */
export function useOutletMembers(outlet: Outlet | undefined, enabled = true): OutletMembers {
  // Hooks can't be skipped, so a disabled caller gets an undefined id, which turns off following,
  // reading and refreshing and leaves the lists empty.
  const outletId = enabled ? outlet?.id : undefined;
  useEffect(() => (outletId ? followMemberships(outletId) : undefined), [outletId]);
  const read = () => (outletId ? peekMemberships(outletId) : undefined);
  const cache = useSyncExternalStore(subscribeMemberships, read);
  const { knownItemsById } = useCatalog();
  const locale = useLocale();
  const entries = useOutboxValue(listOwnEntries, NONE);
  // Until the settings are known the window is 0, so two check-ins shortly after each other count
  // as two visits. A setting of 60 gives 3,600,000 ms.
  const duplicateMs = (useMemberSettings(outletId)?.duplicate_window_min ?? 0) * 60_000;
  const clock = useMemo(() => outletClock(outlet), [outlet]);
  const pending = useMemo(() => (outletId ? pendingCheckinsOf(entries, outletId) : []), [entries, outletId]);
  const rows = useMemo(() => {
    if (!outletId) return noRows;
    const known = knownMemberships(cache?.rows ?? noRows, entries, { outletId, items: knownItemsById });
    return known.map((row) => ({
      ...row,
      plan_name: soldName(row.plan_name, knownItemsById.get(row.plan_item_id), locale),
    }));
  }, [cache, entries, outletId, knownItemsById, locale]);
  const byCustomer = useMemo(() => {
    const groups = new Map<string, MembershipRow[]>();
    for (const row of rows) {
      if (!row.customer_id) continue;
      const group = groups.get(row.customer_id);
      if (group) group.push(row);
      else groups.set(row.customer_id, [row]);
    }
    return groups;
  }, [rows]);
  // The object stays the same until one of its inputs changes; useDoor relies on that, as its
  // judging is memoized on it.
  return useMemo(
    () => ({
      rows,
      pending,
      clock,
      // The id is first exchanged for its live one, so a caller that still holds an earlier id
      // finds the same person. Every call returns a new array: depend on rowsFor in a memo, not on
      // its result.
      rowsFor: (customerId) =>
        (customerId ? (byCustomer.get(liveCustomerId(customerId) ?? customerId) ?? noRows) : noRows).map(
          (row) => withPending(row, pending, clock, duplicateMs),
        ),
      refresh: () => void (outletId && refreshMemberships(outletId)),
    }),
    [rows, pending, clock, byCustomer, duplicateMs, outletId],
  );
}
