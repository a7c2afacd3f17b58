import type { EntryOf } from '../api/outbox/queue/entry';
import { enqueue } from '../api/outbox/queue/queue';
import { newWrite } from '../api/write/newWrite';
import { isRefusal } from '../api/write/refusal';
import { sendWrite } from '../api/write/sendWrite';
import { clearPinCache } from '../session/pinCache';
import { getStaffSession } from '../session/staffSession';

/**
 * Gives someone another PIN; without a connection as soon as there is one, unless a manager had to agree: an approval
 * doesn't last that long.
 */
export async function resetStaffPin(
  staffId: string,
  newPin: string,
  managerToken?: string,
): Promise<'saved' | 'queued'> {
  const actorUserId = getStaffSession()?.staffId ?? '';
  const entry: EntryOf<'resetStaffPin'> = {
    kind: 'resetStaffPin',
    ...newWrite(),
    staffId,
    newPin,
    actorUserId,
    managerOverrideUserId: actorUserId,
  };
  const outcome = await sendWrite(entry, { approval: managerToken }).then(
    () => 'saved' as const,
    async (error: unknown) => {
      if (isRefusal(error) || managerToken) throw error;
      await enqueue(entry);
      return 'queued' as const;
    },
  );
  // The old one may be known to others, and would open this till without a connection for days.
  await clearPinCache(staffId);
  return outcome;
}
