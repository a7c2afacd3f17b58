import type { BusinessCall } from './call.ts';
import { earliestOf } from './queued.ts';
import { tillTime } from './tillTime.ts';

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
  return isPossible ? tillTime(claimed, now, since) : now;
}
