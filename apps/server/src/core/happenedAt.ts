import type { BusinessCall } from './call.ts';
import { devices } from './identity.ts';
import type { Db } from './store/store.ts';

const DAY_MS = 86_400_000;
/** So long ago a write may claim to be made, unless its till was there even earlier. */
export const KEPT_MS = 60 * DAY_MS;

interface About {
  device_id?: string | null | undefined;
  since?: string;
}

/** When something happened that a body tells of: now, unless it comes out of a queue. */
export const happenedAt = (call: BusinessCall, claimed: string | undefined, about?: About): string =>
  call.isFromQueue ? believedTime(call, claimed, about) : call.now;

/** What a tablet says of the time. By a clock of 2020 it counts as unknown, which is now. */
export function believedTime(
  { db, now }: BusinessCall,
  claimed: string | undefined,
  { device_id, since }: About = {},
): string {
  const isPossible = claimed && Date.parse(claimed) >= earliestOf(db, device_id);
  return isPossible ? possibleTime(claimed, now, since) : now;
}

/** A clock that runs ahead must not date anything into the future, and nothing happens to a record before `since`. */
export function possibleTime(claimed: string | undefined, now: string, since = ''): string {
  const time = claimed ? new Date(claimed).toISOString() : now;
  const possible = time < since ? since : time;
  return possible < now ? possible : now;
}

/** What claims to be older was dated by a wrong clock. */
export function earliestOf(db: Db, device_id: string | null | undefined): number {
  const paired = db.find(devices, device_id)?.first_paired_at;
  return paired ? Date.parse(paired) - DAY_MS : Date.now() - KEPT_MS;
}
