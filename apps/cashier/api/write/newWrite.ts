import { serverNow } from '../http/serverClock';
import { isStaffTokenAwaited } from '../http/tokens';
import { getActiveTenant } from '../storage/activeTenant';
import { newClientEventId } from './clientEventId';

/** A device whose clock is slow must not date its sales before the shift that they belong to. */
export const writtenAt = (): string => new Date(serverNow() ?? Date.now()).toISOString();

/** What every write of this till begins with. */
export function newWrite(clientEventId = newClientEventId()) {
  return {
    clientEventId,
    enqueuedAt: new Date().toISOString(),
    clientCreatedAt: writtenAt(),
    tenantId: getActiveTenant() ?? undefined,
    // Who came in with an offline PIN works before the server has seen it.
    ...(isStaffTokenAwaited() && { authoredOffline: true }),
  };
}
