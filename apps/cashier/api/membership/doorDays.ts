/*
 * Keeps the check-ins of an outlet by day in a file cache, where a refresh leaves at most two
 * days: the one asked for and the latest other.
 */
import type { MemberCheckinDay } from '@meradin/wire/membership/memberCheckins';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

type Days = Record<string, MemberCheckinDay>;

const cache = createScopedFileCache<Days>({
  name: 'member-checkins',
  field: 'days',
  scopeKey: 'outletId',
  // Arrays are objects to typeof as well, so they are ruled out by name.
  isPayload: (value): value is Days => typeof value === 'object' && value !== null && !Array.isArray(value),
});

export const fetchDoorCheckins = (outletId: string, date: string): Promise<MemberCheckinDay> =>
  apiFetch(`/v1/member-checkins?${new URLSearchParams({ outlet_id: outletId, date })}`);

export const peekDoorDays = cache.peek;
export const loadCachedDoorDays = cache.load;
export const subscribeDoorDays = cache.subscribe;

/** Who came on a day. The latest other day stays, for whoever works past midnight. */
export const refreshDoorDay = (outletId: string, date: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const day = await fetchDoorCheckins(outletId, date);
    // Read after the answer has come, so that days cached during the request count too.
    const known = cache.peek(outletId) ?? {};
    // Sorts as text, which finds the latest day only for dates written year first. With the 7th
    // and 8th known, reading the 9th keeps the 8th and drops the 7th.
    const other = Object.keys(known)
      .filter((each) => each !== date)
      .sort()
      .at(-1);
    return { ...(other && { [other]: known[other]! }), [date]: day };
  });

/** The wrong one was tapped: their visit comes back. */
export const undoCheckin = (id: string): Promise<void> =>
  apiSend('POST', `/v1/member-checkins/${encodeURIComponent(id)}/undo`, {});
