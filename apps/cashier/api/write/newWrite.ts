import { clockNow, isTimeLost } from '../http/serverClock';
import { isStaffTokenAwaited } from '../http/tokens';
import { getActiveTenant } from '../storage/activeTenant';
import { newClientEventId } from './clientEventId';

let latest = 0;
/** So much may an answer on a slow line be off. */
const JITTER_MS = 60_000;

/**
 * A device whose clock is slow must not date its sales before the shift that they belong to. Nor may a count come before
 * the sale that it holds, although each answer of the server sets the clock a little anew.
 */
export function writtenAt(): string {
  const now = clockNow();
  latest = latest - now < JITTER_MS ? Math.max(now, latest + 1) : now;
  return new Date(latest).toISOString();
}

/** What every write of this till begins with. */
export function newWrite(clientEventId = newClientEventId()) {
  return {
    clientEventId,
    enqueuedAt: new Date().toISOString(),
    clientCreatedAt: writtenAt(),
    ...(isTimeLost() && { timeLost: true }),
    tenantId: getActiveTenant() ?? undefined,
    // Who came in with an offline PIN works before the server has seen it.
    ...(isStaffTokenAwaited() && { authoredOffline: true }),
  };
}
