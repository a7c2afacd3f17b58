import type { BusinessCall } from './call.ts';
import { earliestOf } from './queued.ts';
import { tillTime } from './tillTime.ts';

/**
 * When something happened that a body tells of: now, unless it comes out of a queue. What a tablet dates by a clock of
 * 2020 counts as unknown, too.
 */
export function happenedAt(
  { db, now, isFromQueue }: BusinessCall,
  claimed: string | undefined,
  { device_id, since }: { device_id?: string | null | undefined; since?: string } = {},
): string {
  const isPossible = isFromQueue && claimed && Date.parse(claimed) >= earliestOf(db, device_id);
  return isPossible ? tillTime(claimed, now, since) : now;
}
