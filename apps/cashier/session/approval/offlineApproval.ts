import { clockNow } from '../../api/http/serverClock';
import { getOfflinePinCacheWrittenAt } from '../pinCache';
import { type ApprovalRefusal, notApproved } from './approvalError';
import { clearApprovalAttempts, getApprovalLockout, recordApprovalAttempt } from './approvalLockout';

const STANDS_FOR_MS = 1_800_000;
export const PIN_USABLE_FOR_MS = 86_400_000;

const notCheckable = (cause: unknown) => {
  throw notApproved('notCheckableHere', cause);
};

export async function refuseLockedOut(userId: string): Promise<void> {
  const { locked } = await getApprovalLockout(userId).catch(notCheckable);
  if (locked) throw notApproved('lockedOffline');
}

/** The try counts before the PIN is looked at: whoever switches the device off in between gains none. */
export async function countTry<T>(userId: string, check: () => Promise<T>): Promise<T> {
  const { locked } = await recordApprovalAttempt(userId).catch(notCheckable);
  const result = await check().catch((refusal) => {
    throw locked ? notApproved('lockedOffline') : refusal;
  });
  await forgetTries(userId);
  return result;
}

/** The approval stands, whether its tries can be forgotten or not. */
export const forgetTries = (userId: string): Promise<void> =>
  clearApprovalAttempts(userId).catch((error) => console.warn('approval: the tries still count', error));

/** Until when an approval stands that the device gave by itself. */
export async function offlineExpiry(userId: string, expired: ApprovalRefusal): Promise<string> {
  const now = clockNow();
  const cachedAt = (await getOfflinePinCacheWrittenAt(userId).catch(() => null)) ?? now;
  if (now - cachedAt >= PIN_USABLE_FOR_MS) throw notApproved(expired);
  return new Date(Math.min(now + STANDS_FOR_MS, cachedAt + PIN_USABLE_FOR_MS)).toISOString();
}
