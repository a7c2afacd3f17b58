/*
 * Builds the list of today's arrivals at an outlet from two sources: the day the server has
 * confirmed and the check-ins that still wait on this device. The effect loads the cached days,
 * then refreshes, and refreshes again when subscribeAcked or the members_changed signal fires.
 * Each change of the store hands a new day to the memo, which merges both sources, drops refusals
 * and sorts.
 */
import { businessToday } from '@meradin/domain/schedule/businessDay';
import type { MemberCheckinDay } from '@meradin/wire/membership/memberCheckins';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { getCachedCustomerById } from '../../api/customers/customersCache';
import { clockNow } from '../../api/http/serverClock';
import {
  loadCachedDoorDays,
  peekDoorDays,
  refreshDoorDay,
  subscribeDoorDays,
} from '../../api/membership/doorDays';
import { subscribeAcked } from '../../api/outbox/ids/memos';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { allOf } from '../../platform/allOf';
import type { OutletMembers } from '../members/useOutletMembers';

export interface CameIn {
  id: string;
  customerId: string;
  name: string;
  at: string;
  decision: MemberCheckinDay['checkins'][number]['decision'];
  approverName: string | null;
}

/** Who came today, the last one first, with those of whom the server doesn't know yet. */
export function useDoorDay(outlet: Outlet, { pending, clock, rowsFor }: OutletMembers): readonly CameIn[] {
  const today = businessToday(clockNow(), clock);
  useEffect(() => {
    const read = () => void refreshDoorDay(outlet.id, today);
    void loadCachedDoorDays(outlet.id).then(read);
    const ends = [subscribeAcked(read), onCatalogStreamSignal('members_changed', read)];
    return allOf(ends);
  }, [outlet.id, today]);
  const day = useSyncExternalStore(subscribeDoorDays, () => peekDoorDays(outlet.id)?.[today]);
  return useMemo(() => {
    const known = (day?.checkins ?? []).map(
      ({ id, customer_id: customerId, customer_name: name, at, decision, approver_name: approverName }) => ({
        id,
        customerId,
        name,
        at,
        decision,
        approverName,
      }),
    );
    // A check-in may be in the server's day and still in pending under the same id. The server's
    // copy wins, as it alone carries the approver's name.
    const ids = new Set(known.map(({ id }) => id));
    const nameOf = (id: string) =>
      rowsFor(id).find(({ customer_name }) => customer_name)?.customer_name ??
      getCachedCustomerById(id)?.name ??
      '';
    // A check-in counts by the business day of its own time, so one from yesterday that is still
    // unsent stays out of today's list.
    const waiting = pending
      .filter(({ id, at }) => !ids.has(id) && businessToday(Date.parse(at), clock) === today)
      .map(({ id, customerId, at, decision }) => ({
        id,
        customerId,
        at,
        approverName: null,
        name: nameOf(customerId),
        decision: decision as CameIn['decision'],
      }));
    // The times are compared as text, which orders them rightly as long as all are written in the
    // same ISO form.
    return [...known, ...waiting]
      .filter(({ decision }) => decision !== 'refused')
      .sort((a, b) => b.at.localeCompare(a.at));
  }, [day, pending, rowsFor, clock, today]);
}
