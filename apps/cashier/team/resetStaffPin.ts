import { enqueue } from '../api/outbox/queue/queue';
import { resetStaffCashierPin } from '../api/team/staffWrites';
import { newClientEventId } from '../api/write/clientEventId';
import { newWrite } from '../api/write/newWrite';
import { isRefusal } from '../api/write/refusal';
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
  const clientEventId = newClientEventId();
  const outcome = await resetStaffCashierPin(staffId, newPin, clientEventId, managerToken).then(
    () => 'saved' as const,
    async (error: unknown) => {
      if (isRefusal(error) || managerToken) throw error;
      const actorUserId = getStaffSession()?.staffId ?? '';
      await enqueue({
        kind: 'resetStaffPin',
        ...newWrite(clientEventId),
        staffId,
        newPin,
        actorUserId,
        managerOverrideUserId: actorUserId,
      });
      return 'queued' as const;
    },
  );
  // The old one may be known to others, and would open this till without a connection for days.
  await clearPinCache(staffId);
  return outcome;
}
